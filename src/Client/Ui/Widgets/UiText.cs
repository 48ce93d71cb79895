using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace ClientOnly.UI;

/// <summary>A text that the scripts write, with links to click and pictures among its words.</summary>
public partial class UiText : Label, IUiBase
{
    private readonly CallBackListener _callBackListener = new();
    private readonly MaterialSwap _material;
    private Routine? _counting;
    private string _wantedFont = "", _heldFont = "";

    public UiText() => _material = new(this);

    /// <summary>Shows the text of <see cref="LocalizationKey"/> from the start on.</summary>
    [Stored] public bool UseLocalization { get; set; }

    [Stored] public string LocalizationKey { get; set; } = "";

    /// <summary>Kept for the scripts.</summary>
    [Stored] public bool SynFont { get; set; }

    /// <summary>One line stands in the middle, several begin at the left.</summary>
    [Stored] public bool UseAutoLayout { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public void SetText(string? newVal)
    {
        newVal ??= "";
        if (UseLinkImage || UseLinkText)
        {
            if (newVal == _originText && (newVal.Length == 0 ? Text.Length == 0 : ShowsOriginText))
                return;
            _originText = newVal;
            ShowOriginText();
        }
        else
        {
            Text = newVal;
        }
        if (!UseAutoLayout)
            return;
        var layout = new TextLayout();
        layout.Set(newVal, Style);
        Alignment = layout.Lines.Count == 1 ? Alignment.UpperCenter : Alignment.UpperLeft;
    }

    public string GetText() => Text;

    /// <summary>Nothing changes when there is no such text.</summary>
    public void SetLocalizationText(string key)
    {
        string text = UIFramework.Localization?.GetString(key) ?? "";
        if (text.Length > 0)
            SetText(text.Replace('@', '\n'));
    }

    public void SetTextSize(int size) => FontSize = size;

    public void SetAlignment(int alignment) => Alignment = (Alignment)alignment;

    public void SetTextAlignMent(int alignment) => SetAlignment(alignment);

    /// <param name="fontName">A file in the folder of fonts.</param>
    public void SetFont(string fontName)
    {
        _wantedFont = fontName;
        UIFramework.AssetBridge?.LoadFont(fontName, font =>
        {
            if (this.Alive() && font != null && fontName == _wantedFont)
                HoldFont(font, fontName);
            else
                ReleaseFont(fontName);
        });
    }

    /// <summary>Counts to a number.</summary>
    /// <param name="saveIntCount">On the way the text has at least so many characters, filled up with zeros.</param>
    public void JumpToNumber(
        float startNum, float endNum, float duration, int decimalPlace = 0, int saveIntCount = 0,
        ScriptFunction? endCall = null, ScriptFunction? updateCall = null)
    {
        _counting?.Stop();
        _counting = StartRoutine(Count(startNum, endNum, duration, decimalPlace, saveIntCount, endCall, updateCall));
    }

    public void SetColor(Color color) => Color = color;

    public void SetColor(float r, float g, float b, float a) => Color = new(r, g, b, a);

    public Color SetColor(string colorStr) => Color = ColorText.Parse(colorStr);

    public void SetColorOutline(Color color)
    {
        foreach (Component component in SceneObject.Components)
        {
            if (component is Shadow shadow)
                shadow.EffectColor = color;
        }
    }

    public void SetColorOutline(float r, float g, float b, float a) => SetColorOutline(new Color(r, g, b, a));

    public void SetColorOutline(string colorStr) => SetColorOutline(ColorText.Parse(colorStr));

    public string GetColorString() => ColorText.Of(Color);

    public string GetColorString(Color color) => ColorText.Of(color);

    /// <summary>Without the tags for colour and size.</summary>
    public string GetInputText(string str)
    {
        var plain = new StringBuilder();
        foreach (string piece in str.Split('<', '>'))
        {
            bool isTag = piece.StartsWith("/size") || piece.StartsWith("/color") || piece.StartsWith("color=") || piece.StartsWith("size=");
            if (!isTag)
                plain.Append(piece);
        }
        return plain.ToString();
    }

    /// <summary>In the world, the middle of these words; the text's own place when it doesn't have them.</summary>
    public Vector3 GetPosAtText(string fragment)
    {
        var plain = new StringBuilder();
        foreach (TextLayout.Character character in Layout.Characters)
            plain.Append(Text[character.Source]);
        int start = fragment.Length == 0 ? -1 : plain.ToString().IndexOf(fragment, StringComparison.Ordinal);
        if (start < 0)
            return Transform.Position;
        return (GetPosAtText(Canvas, this, start + 1) + GetPosAtText(Canvas, this, start + fragment.Length)) / 2f;
    }

    /// <param name="charIndex">Counted from 1, without tags.</param>
    public Vector3 GetPosAtText(Canvas? canvas, Label text, int charIndex)
    {
        TextLayout layout = text.Layout;
        if (charIndex < 1 || charIndex > layout.Characters.Count)
            return text.Transform.Position;
        TextLayout.Character character = layout.Characters[charIndex - 1];
        TextLayout.Line line = layout.Lines[character.Line];
        Vector2 start = text.LineStart(line);
        return text.Transform.TransformPoint(new(start.X + character.X + character.Width / 2f, start.Y - line.Height / 2f, 0f));
    }

    public void SetMaterial(string? path, ScriptFunction? callBack = null, bool isLocalized = false) =>
        _material.Set(path, callBack == null ? null : () => callBack.CallBack(), -1f, isLocalized);

    public void RestoreMaterial() => _material.Restore();

    public void CopyString() => Platform.Window.Clipboard = Text;

    public void ReleaseBindAsset() => _material.Release();

    /// <summary>Warns of a text that no other language will ever replace.</summary>
    public void CheckLocalization()
    {
        if (ContainsChinese(Text) && !Name.Contains("m_") && !UseLocalization)
            Log.Warning("文本使用中文，但没有使用代码赋值也没有使用自动本地化功能,本地化文字会失败，请点击这里调整:" + Name);
    }

    public bool ContainsChinese(string text) => Chinese.IsMatch(text);

    public void SetLuaClickListener(ScriptFunction? call) => Listen(CallBackType.TextClickCall, call);

    public void SetOnLinkClick(ScriptFunction? call) => Listen(CallBackType.TextLinkClickCall, call);

    public void SetOffLinkClick() => _callBackListener.RemoveLua(CallBackType.TextLinkClickCall);

    public void SetOnLinkDown(ScriptFunction? call) => Listen(CallBackType.TextLinkDownCall, call);

    public virtual void OnPointerClick(PointerData e)
    {
        _callBackListener.CallLua(CallBackType.TextClickCall, InstanceId, ScriptValue.Host(this));
        TellLink(CallBackType.TextLinkClickCall, e);
    }

    public virtual void OnPointerPress(PointerData e) => TellLink(CallBackType.TextLinkDownCall, e);

    protected override void OnCreated() => Localize();

    /// <summary>For who shows its text elsewhere before it is created.</summary>
    internal void Localize()
    {
        if (!UseLocalization || LocalizationKey.Length == 0)
            return;
        SetLocalizationText(LocalizationKey);
        if (Text.Length == 0)
            Log.Error($"{SceneObject.Path}: Language.txt has no text {LocalizationKey}");
    }

    protected override void OnDestroyed()
    {
        _callBackListener.Release();
        ReleaseBindAsset();
        HoldFont(null, "");
    }

    private void Listen(CallBackType type, ScriptFunction? call)
    {
        if (call != null)
            SceneObject.GetOrAddComponent<ClickArea>();
        _callBackListener.AddLua(type, InstanceId, call);
    }

    private void HoldFont(TextRasterizer? font, string name)
    {
        string old = _heldFont;
        (Font, _heldFont) = (font, name);
        if (old.Length > 0)
            ReleaseFont(old);
    }

    private static void ReleaseFont(string name) => AssetsFactory.Instance.UnloadAsset(AssetBridgeComponent.FontAssetPath + name);

    [GeneratedRegex("[\u4e00-\u9fa5]")]
    private static partial Regex Chinese { get; }

    private IEnumerator Count(
        float startNum, float endNum, float duration, int decimalPlace, int saveIntCount, ScriptFunction? endCall, ScriptFunction? updateCall)
    {
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            Text = Format(float.Lerp(startNum, endNum, Math.Clamp(elapsed / duration, 0f, 1f)), decimalPlace).PadLeft(Math.Max(0, saveIntCount), '0');
            updateCall?.CallBack(Text);
            yield return Wait.EndOfFrame;
        }
        Text = Format(endNum, decimalPlace);
        endCall?.CallBack();
    }

    private static string Format(float number, int decimalPlace) =>
        ((float)Math.Round((double)number, decimalPlace)).ToString(CultureInfo.InvariantCulture);

    /// <summary>Only a text that somebody listens to takes clicks; the others leave them to the button that they stand on.</summary>
    private sealed class ClickArea : Component, IPointerClick, IPointerPress
    {
        public void OnPointerClick(PointerData e) => GetComponent<UiText>()?.OnPointerClick(e);

        public void OnPointerPress(PointerData e) => GetComponent<UiText>()?.OnPointerPress(e);
    }
}
