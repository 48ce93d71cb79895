using System.Text;

namespace ClientOnly.UI;

/// <summary>A field to write in. It can keep its text short by weighing the characters: Chinese ones count twice.</summary>
public sealed class UiInputField : InputField, IUiBase
{
    /// <summary>Which characters count twice.</summary>
    public enum SplitType
    {
        /// <summary>All but ASCII, and the question mark too.</summary>
        Ascii = 1,

        /// <summary>Those that take more than a byte in the system's encoding.</summary>
        Gb = 2,

        /// <summary>All but Latin 1.</summary>
        Unicode = 3,

        /// <summary>All but ASCII.</summary>
        UTF8 = 4,
    }

    private readonly CallBackListener _callBackListener = new();

    /// <summary>The most that the text may weigh while <see cref="m_IsLimitLength"/> is on.</summary>
    [Stored] public int m_LimitByteLength { get; set; }

    [Stored] public bool m_IsLimitLength { get; set; }

    [Stored] public SplitType m_SplitType { get; set; } = SplitType.UTF8;

    /// <summary>For the scripts.</summary>
    [Stored] public UiText? Placeholder { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public void OnChanageListenerUpdate(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.InputUpdateCall, InstanceId, call);

    public void OnChangeListenerEnd(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.InputEndCall, InstanceId, call);

    public void onClickListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.InputClickCall, InstanceId, call);

    public void SetText(string text) => Text = text;

    public void ChanageChracterLimit(int value) => CharacterLimit = value;

    public void CopyString() => Platform.Window.Clipboard = Text;

    public void TriggerClickEvent()
    {
        Activate();
        Tell(CallBackType.InputClickCall);
    }

    /// <summary>The part of the text that fits the limit.</summary>
    public string GetSplitName(int checkType) => (SplitType)checkType switch
    {
        SplitType.Ascii => SplitNameByASCII(Text),
        SplitType.Gb => SplitNameByGB(Text),
        SplitType.Unicode => SplitNameByUnicode(Text),
        SplitType.UTF8 => SplitNameByUTF8(Text),
        _ => "",
    };

    public string SplitNameByASCII(string temp) => Cut(temp, static c => c < 128 && c != '?');

    /// <summary>The system's encoding writes what isn't ASCII in several bytes.</summary>
    public string SplitNameByGB(string temp) => Cut(temp, static c => c < 128);

    public string SplitNameByUnicode(string temp) => Cut(temp, static c => c < 256);

    public string SplitNameByUTF8(string temp) => Cut(temp, static c => c < 128);

    public string SetStringToCharNum(string str, int length) => str.Length <= length ? str : str[..Math.Max(0, length)];

    /// <summary>One character a line.</summary>
    public string SetVertical(string str) => string.Join('\n', str.ToCharArray());

    public bool IsBytesFull(string str, int bytesNum) => Encoding.UTF8.GetByteCount(str) > bytesNum;

    /// <summary>Numbers in tokens such as {@12 don't count; what only begins like a token does.</summary>
    public bool IsBytesFullPro(string str, int bytesNum)
    {
        var kept = new StringBuilder();
        var pending = new StringBuilder();
        bool isToken = false;
        for (int i = 0; i < str.Length; i++)
        {
            char c = str[i], next = i + 1 < str.Length ? str[i + 1] : '\0';
            if (c == '@' && next == '}')
            {
                isToken = false;
            }
            else if (i + 4 < str.Length && c == '{' && next == '@')
            {
                if (!isToken)
                    pending.Clear();
                isToken = true;
            }
            if (!isToken)
            {
                kept.Append(c);
                continue;
            }
            pending.Append(c);
            bool goesOn = c == '{' ? next == '@' : c == '@' && i > 0 ? str[0] == '{' : char.IsNumber(c);
            if (goesOn)
                continue;
            kept.Append(pending);
            isToken = false;
        }
        return IsBytesFull(kept.ToString(), bytesNum);
    }

    public override void OnPointerRelease(PointerData e)
    {
        Tell(CallBackType.InputClickCall);
        base.OnPointerRelease(e);
    }

    protected override void OnCreated()
    {
        Changed += _ => Chanage();
        EditEnded += _ => Tell(CallBackType.InputEndCall);
        base.OnCreated();
    }

    protected override void OnDestroyed() => _callBackListener.Release();

    /// <summary>A text that was cut comes here once more, and fits then.</summary>
    private void Chanage()
    {
        if (m_IsLimitLength)
            Text = GetSplitName((int)m_SplitType);
        Tell(CallBackType.InputUpdateCall);
    }

    private void Tell(CallBackType type) => _callBackListener.CallLua(type, InstanceId, ScriptValue.Host(this));

    private string Cut(string text, Func<char, bool> isLight)
    {
        int weight = 0, length = 0;
        while (length < text.Length)
        {
            weight += isLight(text[length]) ? 1 : 2;
            if (weight > m_LimitByteLength)
                break;
            length++;
        }
        // Never between the halves of one character.
        if (length > 0 && length < text.Length && char.IsHighSurrogate(text[length - 1]))
            length--;
        return text[..length];
    }
}
