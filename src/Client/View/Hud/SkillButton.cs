using System.Globalization;

namespace ClientOnly.Hud;

/// <summary>One skill: whose it is, how long it still cools down, and how much anger it has of what it costs.</summary>
public sealed class SkillButton : Component
{
    private const string TroopHead = "troop";
    private const string Heads = "Assets/Res/UI/Heads.sheet";
    private const string Skills = "Assets/Res/UI/Skills.sheet";

    [Stored] private Button? _button;
    [Stored] private Image? _face;
    [Stored] private Image? _portrait;
    [Stored] private Image? _badge;
    [Stored] private Label? _sign;
    [Stored] private Label? _keyText;
    [Stored] private Image? _shade;
    [Stored] private Label? _seconds;
    [Stored] private RectTransform? _anger;
    [Stored] private Image? _ready;

    private SpriteSheet? _heads, _skills;
    private SkillData? _skill;
    private bool _isWaitingForHeads = true;
    private int _shownSeconds;

    /// <summary>The button's id for the gamepad.</summary>
    public int Slot => _skill?.SlotIndex ?? 0;

    public void Init(int number, Action pressed)
    {
        _keyText!.Text = number.ToString(CultureInfo.InvariantCulture);
        _button!.Clicked = pressed;
    }

    public void Show(SkillData skill, float time)
    {
        if (skill != _skill)
            ShowOwner(skill);
        float firstUse = skill.PrepareCd, cooldown = skill.FinalCd, lastUse = skill.Timestamp;
        float left = Math.Max(firstUse - time, lastUse + cooldown - time);
        ShowCooldown(left, time < firstUse ? firstUse : cooldown);

        float held = skill.Hero?.Anger ?? fix.Zero;
        float anger = skill is { IsHeroSkill: true, CostAnger: > 0 } ? Math.Clamp(held / skill.CostAnger, 0f, 1f) : 1f;
        _anger!.AnchorMax = new(anger, _anger.AnchorMax.Y);
        _button!.Interactable = true;
        _ready!.Enabled = left <= 0f && anger >= 1f;
    }

    /// <summary>The skill has gone with its hero.</summary>
    public void ShowFallen()
    {
        ShowCooldown(0f, 0f);
        _shade!.FillAmount = 1f;
        _anger!.AnchorMax = new(0f, _anger.AnchorMax.Y);
        _button!.Interactable = _ready!.Enabled = false;
    }

    protected override void OnCreated()
    {
        AssetsFactory.Instance.LoadAssetAsync(Heads, TakeHeads);
        AssetsFactory.Instance.LoadAssetAsync(Skills, TakeSkills);
    }

    protected override void OnDestroyed()
    {
        LetGo(Heads, _heads, TakeHeads);
        LetGo(Skills, _skills, TakeSkills);
    }

    private static void LetGo(string path, SpriteSheet? sheet, Action<object?> waiting)
    {
        if (sheet != null)
            AssetsFactory.Instance.UnloadAsset(path);
        else
            AssetsFactory.Instance.CancelLoad(path, waiting);
    }

    private void TakeHeads(object? sheet)
    {
        _heads = sheet as SpriteSheet;
        _isWaitingForHeads = false;
        ShowPictures();
    }

    private void TakeSkills(object? sheet)
    {
        _skills = sheet as SpriteSheet;
        ShowPictures();
    }

    private void ShowOwner(SkillData skill)
    {
        _skill = skill;
        _face!.Color = ColorOf(skill);
        ShowPictures();
    }

    private void ShowPictures()
    {
        if (_skill is not { } skill)
            return;
        string? name = skill.Hero?.Model.AssetName ?? skill.Beast?.Model.AssetName;
        if (string.IsNullOrEmpty(name))
            name = TroopHead;
        bool hasHead = Show(_portrait!, _heads, name);
        Show(_badge!, _skills, skill.Id.ToString(CultureInfo.InvariantCulture));
        _sign!.Text = hasHead || _isWaitingForHeads ? "" : name[..1].ToUpperInvariant();
    }

    private static bool Show(Image image, SpriteSheet? sheet, string name)
    {
        image.Sprite = sheet?.Find(name);
        return image.Enabled = image.Sprite != null;
    }

    private void ShowCooldown(float left, float whole)
    {
        _shade!.FillAmount = whole > 0f ? Math.Clamp(left / whole, 0f, 1f) : 0f;
        int seconds = (int)Math.Ceiling(Math.Max(left, 0f));
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _seconds!.Text = seconds == 0 ? "" : seconds.ToString(CultureInfo.InvariantCulture);
    }

    private static Color ColorOf(SkillData skill) => skill.Hero?.Career switch
    {
        CareerData.CareerEnum.Infantry => Color.FromBytes(79, 109, 154),
        CareerData.CareerEnum.Cavalry => Color.FromBytes(165, 85, 63),
        CareerData.CareerEnum.Archer => Color.FromBytes(91, 138, 82),
        CareerData.CareerEnum.Warlock => Color.FromBytes(122, 85, 156),
        CareerData.CareerEnum.Puppet => Color.FromBytes(138, 122, 76),
        _ => Color.FromBytes(185, 133, 54),
    };
}
