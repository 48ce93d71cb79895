using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>Name and life of a unit, above its head.</summary>
public sealed class HeroBar : Component
{
    [Stored] private Label? _nameText;
    [Stored] private Image? _fill;

    private Role _role = null!;
    private RoleData _unit = null!;
    private int _camp;

    /// <summary>The view may serve another unit by now.</summary>
    public bool IsOf(uint unitId) => _unit.Id == unitId;

    public bool IsOver => _role.Data != _unit || !_role.Transform.Alive();

    public void Show(Role role, string name)
    {
        _role = role;
        _unit = role.Data;
        _nameText!.Text = name;
        ShowCamp(_unit.Group?.Camp ?? -1);
    }

    private void ShowCamp(int camp)
    {
        _camp = camp;
        Vector4 colour = (uint)camp < (uint)Config.ColorTeam.Count ? Config.ColorTeam[camp] : Vector4.One;
        _fill!.Color = new(colour.X, colour.Y, colour.Z);
    }

    public void Follow(bool isMapShown)
    {
        bool isShown = isMapShown && !_role.Model.IsHidden && !_unit.IsDead && _role.ActiveSelf && _unit.Group is { IsTransporting: false } group && !IsUnseen(group);
        SceneObject.SetActive(isShown);
        if (!isShown)
            return;
        if (_unit.Group!.Camp != _camp) // sides are chosen after the troops are made
            ShowCamp(_unit.Group.Camp);
        Vector3 place = _role.HudUIPoint;
        RectTransform!.AnchoredPosition = new(place.X, place.Y);
        float most = _unit.Attribute.MaxHp, life = most > 0f ? _unit.Hp / most : 0f;
        RectTransform bar = _fill!.RectTransform!;
        bar.AnchorMax = bar.AnchorMax with { X = float.Clamp(life, 0f, 1f) };
    }

    private static bool IsUnseen(GroupData group) => group is { IsStealth: true, IsObserved: false };
}
