using System.Globalization;
using System.Numerics;
using CSCommon.CommanderSealDungeon.Data;

namespace ClientOnly.CommanderSealDungeon;

/// <summary>A gate or an obstacle. A gate tells what it does: an operator, and a number made of digit pictures.</summary>
public sealed class ItemView : PickupView
{
    private const string AssetPath = "Assets/Res/CommanderSeal/{0}.prefab";
    private const float Slot = 0.4f;

    private readonly CommanderSealMonsterData _data;
    private readonly TemplateBody _body;

    public ItemView(CommanderSealMonsterData data, Transform parent) : base(data.Model.AssetName!, parent, 0f)
    {
        _data = data;
        _body = new TemplateBody(string.Format(AssetPath, data.Model.AssetName), View, Arrived);
    }

    public override Vector3 Position
    {
        get => View.Position;
        set => View.Position = value;
    }

    protected override void Release() => _body.Release();

    private void Arrived(SceneObject body)
    {
        if (body.Transform.Find("num") is not { } row || body.Transform.Find("numIco") is not { } pictures)
            return;
        // Only copies are shown.
        pictures.SceneObject.SetActive(false);
        SetNumber(row, pictures, _data.Effect, _data.EffectCount);
    }

    /// <summary>The number stands around the middle of its row, and the operator in front of it.</summary>
    private static void SetNumber(Transform row, Transform pictures, int flag, int num)
    {
        string text = num.ToString(CultureInfo.InvariantCulture);
        int half = (text.Length + 1) / 2;
        Put(row, pictures, flag, -half);
        for (int i = 0; i < text.Length; i++)
            Put(row, pictures, text[i] - '0', i - (half - 1));
    }

    private static void Put(Transform row, Transform pictures, int picture, int slot)
    {
        if (pictures.Find(picture.ToString(CultureInfo.InvariantCulture)) is not { } source)
            return;
        SceneObject copy = source.SceneObject.Clone(row);
        copy.SetActive(true);
        copy.Transform.LocalPosition = new(slot * Slot, 0f, 0f);
    }
}
