using System.Numerics;

namespace ClientOnly.BlackHole;

/// <summary>A hole on its group's node, with a ring that fills until the next level.</summary>
public sealed class BlackHoleView
{
    private const string CustomMask = "_CustomMask";
    private const float ExpDuration = 1f;

    /// <summary>Where the ring's mask stands when it is empty, and when it is full.</summary>
    private static readonly Vector2 ExpRange = new(-0.766f, 0.036f);

    private readonly BlackHoleData? _data;
    private readonly Renderer? _ring;
    private float _progress;
    private TweenHandle? _tweener;

    public BlackHoleView(ObjectTemplate prefab, Transform parent, BlackHoleData? data)
    {
        _data = data;
        SceneObject hole = prefab.Instantiate(parent);
        hole.SetLayerOfTree(parent.SceneObject.Layer);
        _ring = hole.Transform.Find("Root/Exp")?.SceneObject.GetComponent<Renderer>();
        UpdateExp();
    }

    public void UpdateExp()
    {
        if (_data == null || _ring == null)
            return;
        float share = float.Clamp((float)_data.Gold / _data.Level.UpgradeExp, 0f, 1f);
        float goal = float.Lerp(ExpRange.X, ExpRange.Y, share * share * (3f - 2f * share));
        // A new level begins with an empty ring.
        if (_progress > goal)
            _progress = ExpRange.X;
        _tweener?.Kill();
        _tweener = Tweens.Value(() => _progress, Show, goal, ExpDuration).SetTarget(_ring);
    }

    /// <summary>Holes don't hide.</summary>
    public void UpdateStealth()
    {
    }

    private void Show(float progress)
    {
        _progress = progress;
        if (_ring.Alive())
            _ring.OwnMaterial.SetVector(CustomMask, new(progress, 0f, 0f, 0f));
    }
}
