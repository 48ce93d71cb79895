using System.Numerics;

namespace ClientOnly.UI;

// The dimmed picture behind the panel, and red dots on its widgets.
public sealed partial class UiPanel
{
    private const int DefaultMaskAlpha = 220;

    private readonly Dictionary<int, int> _redDots = [];
    private UISubjoinUIBgLogic? _uiBackgroundMask;

    /// <summary>0 when none was asked for.</summary>
    private int _uiBackGroupId;

    [Stored] public bool ShowBgMask { get; set; }

    /// <summary>Up to 255.</summary>
    [Stored] public int MaskAlpha { get; set; } = 128;

    /// <summary>A hint stands on the dimmed picture, such as how to close the panel.</summary>
    [Stored] public bool HintText { get; set; }

    [Stored] public Vector3 HintTextPos { get; set; } = new(0f, -700f, 0f);

    [Stored] public string HintTextId { get; set; } = "167";

    [Stored] public bool BackgrounpMaskUseFade { get; set; } = true;

    public void SetLuaBackgrounpOnClick(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.UIBackGroupClick, InstanceId, call);

    public void BackgrounpOnClick() => _callBackListener.CallLua(CallBackType.UIBackGroupClick, InstanceId);

    public void AddFullScreenBgMask()
    {
        if (_uiBackGroupId != 0 || !ShowBgMask || UIFramework.UISubjoin is not { } attachments)
            return;
        int id = attachments.LoadUISubjoin(UIFramework.AssetBridge!.GetUIFormAsset("Global/UIBackgrounpMask"), "UISubjoinUIBg", logic =>
        {
            if (logic is not UISubjoinUIBgLogic mask)
                return;
            _uiBackgroundMask = mask;
            mask.Init(Transform, Depth, _layerName, MaskAlpha < 1 ? DefaultMaskAlpha : MaskAlpha % 256);
            mask.InitText(HintTextId, HintText, HintTextPos.X, HintTextPos.Y, HintTextPos.Z);
            mask.Show(BackgrounpMaskUseFade);
            mask.SetBackgrounpOnClick(BackgrounpOnClick);
        });
        _uiBackGroupId = id;
    }

    public void RemoveBackGroup()
    {
        if (_uiBackGroupId != 0)
            UIFramework.UISubjoin?.RemoveUISubjoin(_uiBackGroupId);
        (_uiBackGroupId, _uiBackgroundMask) = (0, null);
    }

    public void SetBackGroupPosition(float x, float y, float z)
    {
        if (_uiBackgroundMask.Alive())
            _uiBackgroundMask.SetAnchoredPositionXYZ(x, y, z);
    }

    /// <summary>One for each widget.</summary>
    /// <param name="pos">1 to 4: top left, top right, bottom left, bottom right.</param>
    public void AddRedDot(IUiBase? target, int pos, float x, float y, ScriptFunction? call = null)
    {
        if (target == null)
            return;
        int key = target.InstanceId;
        if (call != null)
            _callBackListener.AddLua(CallBackType.UIRedDot, key, call);
        if (_redDots.ContainsKey(key) || UIFramework.UISubjoin is not { } attachments)
            return;
        // The answer may come inside the call.
        _redDots[key] = 0;
        int id = attachments.LoadUISubjoin(UIFramework.AssetBridge!.GetUIFormAsset("Global/UIRedDot"), "UISubjoinRedDot", logic =>
        {
            if (!Visible)
            {
                ClearAllRedDot();
                return;
            }
            if (logic is not UISubjoinRedDotLogic dot)
                return;
            dot.Init(target.UTransform, pos, x, y, Depth, nameof(GameGlobalSetting.SortingLayers.UI));
            if (call != null)
                _callBackListener.CallLua(CallBackType.UIRedDot, key, ScriptValue.Host(dot));
        });
        if (_redDots.ContainsKey(key))
            _redDots[key] = id;
        else
            attachments.RemoveUISubjoin(id);
    }

    public void RemoveRedDot(IUiBase? target)
    {
        if (target != null && _redDots.Remove(target.InstanceId, out int id))
            UIFramework.UISubjoin?.RemoveUISubjoin(id);
    }

    public void ClearAllRedDot()
    {
        _callBackListener.RemoveLua(CallBackType.UIRedDot);
        foreach (int id in _redDots.Values)
            UIFramework.UISubjoin?.RemoveUISubjoin(id);
        _redDots.Clear();
    }
}
