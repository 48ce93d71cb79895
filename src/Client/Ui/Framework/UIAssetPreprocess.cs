using System.Collections;

namespace ClientOnly.UI;

/// <summary>Waits for the pictures and lists of a panel or list, and then says once that all are there.</summary>
public sealed class UIAssetPreprocess
{
    private const float LongestWait = 5f;

    private readonly Dictionary<int, PreprocessAsset> _preprocessAssetDict = [];
    private Action? _preprocessFinishCallBack;
    private Routine? _watchdog;

    /// <summary>Whether <see cref="ResetPreprocessAsset"/> keeps what was collected.</summary>
    public bool UseUIAssetPreprocess { get; set; }

    public SceneObject? Target { get; set; }

    /// <summary>The present set is complete.</summary>
    public bool m_PreprocessAssetFilish { get; set; }

    public void SetPreprocessFinishCallBack(Action? callBack) => _preprocessFinishCallBack = callBack;

    public int GetNeedLoadAssetCount() => _preprocessAssetDict.Count;

    public void FindNeedPreprocessAsset()
    {
        ReleaseRecords();
        if (!Target.Alive())
            return;
        foreach (UiScrollView list in Target.GetComponentsInChildren<UiScrollView>())
        {
            if (!list.NeedLoad)
                continue;
            AddToPreprocessAssetDict(list.SceneObject);
            list.SetPreprocessFilishCallBack(PreprocessAssetFilishCallBack);
        }
        foreach (UiImage image in Target.GetComponentsInChildren<UiImage>())
        {
            if (!image.DynamicLoad)
                continue;
            AddToPreprocessAssetDict(image.SceneObject);
            image.m_PreprocessFinishCallBack = PreprocessAssetFilishCallBack;
        }
        foreach (UiRawImage image in Target.GetComponentsInChildren<UiRawImage>())
        {
            if (!image.DynamicLoad)
                continue;
            AddToPreprocessAssetDict(image.SceneObject);
            image.m_PreprocessFinishCallBack = PreprocessAssetFilishCallBack;
        }
        StartWatchdog();
        RoutineRunner.Main.Start(ReportShown());
    }

    public void AddToPreprocessAssetDict(SceneObject asset)
    {
        if (_preprocessAssetDict.ContainsKey(asset.InstanceId))
            return;
        PreprocessAsset record = ReferencePool.Acquire<PreprocessAsset>();
        record.gameObject = asset;
        _preprocessAssetDict.Add(asset.InstanceId, record);
    }

    /// <summary>One of them is ready.</summary>
    public void PreprocessAssetFilishCallBack(SceneObject asset)
    {
        if (m_PreprocessAssetFilish)
            return;
        if (_preprocessAssetDict.TryGetValue(asset.InstanceId, out PreprocessAsset? record))
        {
            if (record.isLoad)
                return;
            record.isLoad = true;
        }
        foreach (PreprocessAsset other in _preprocessAssetDict.Values)
        {
            if (!other.isLoad)
                return;
        }
        _preprocessFinishCallBack?.Invoke();
        m_PreprocessAssetFilish = true;
    }

    public void FinishAllPreprocessAsset()
    {
        foreach (PreprocessAsset record in _preprocessAssetDict.Values.ToArray())
            PreprocessAssetFilishCallBack(record.gameObject!);
        _watchdog?.Stop();
    }

    public int ResetPreprocessAsset()
    {
        if (!UseUIAssetPreprocess)
        {
            ReleaseRecords();
        }
        else if (_preprocessAssetDict.Count > 0)
        {
            foreach (PreprocessAsset record in _preprocessAssetDict.Values)
            {
                record.isLoad &= !record.IsShown;
                Log.Info($"ResetPreprocessAsset:{record.gameObject!.Name}");
            }
            StartWatchdog();
        }
        m_PreprocessAssetFilish = false;
        return _preprocessAssetDict.Count;
    }

    /// <summary>Nothing is waited for, and nobody reports, until the next search.</summary>
    public void CleanPreprocessAsset()
    {
        foreach (PreprocessAsset record in _preprocessAssetDict.Values)
            StopListening(record.gameObject!);
        ReleaseRecords();
        m_PreprocessAssetFilish = false;
    }

    private void StopListening(SceneObject asset)
    {
        Action<SceneObject> listener = PreprocessAssetFilishCallBack;
        if (asset.GetComponent<UiImage>() is { } image && image.m_PreprocessFinishCallBack == listener)
            image.m_PreprocessFinishCallBack = null;
        if (asset.GetComponent<UiRawImage>() is { } raw && raw.m_PreprocessFinishCallBack == listener)
            raw.m_PreprocessFinishCallBack = null;
    }

    private void ReleaseRecords()
    {
        foreach (PreprocessAsset record in _preprocessAssetDict.Values)
            ReferencePool.Release(record);
        _preprocessAssetDict.Clear();
    }

    /// <summary>A picture that others show as well was there before anybody listened.</summary>
    private IEnumerator ReportShown()
    {
        yield return Wait.EndOfFrame;
        foreach (SceneObject asset in _preprocessAssetDict.Values.Select(static record => record.gameObject!).ToArray())
        {
            if (asset.Alive() && (asset.GetComponent<UiImage>() is { ShowsDynamicLoad: true } || asset.GetComponent<UiRawImage>() is { ShowsDynamicLoad: true }))
                PreprocessAssetFilishCallBack(asset);
        }
    }

    private void StartWatchdog()
    {
        _watchdog?.Stop();
        _watchdog = RoutineRunner.Main.Start(Watch());
    }

    /// <summary>A panel must not stay closed for a picture that can't be had: what is missing by now counts as there.</summary>
    private IEnumerator Watch()
    {
        yield return Wait.RealSeconds(LongestWait);
        SceneObject[] late = _preprocessAssetDict.Values.Where(static record => !record.isLoad).Select(static record => record.gameObject!).ToArray();
        foreach (SceneObject asset in late)
        {
            if (asset.Alive() && asset.ActiveInHierarchy)
                Log.Info($"<color=#FF0000>未完成UI打开前预处理！无法打开UI:{asset.Name}</color>");
        }
        foreach (SceneObject asset in late)
            PreprocessAssetFilishCallBack(asset);
    }

    private sealed class PreprocessAsset : IReference
    {
        public SceneObject? gameObject;
        public bool isLoad;

        public bool IsShown => gameObject.Alive() && gameObject.ActiveInHierarchy;

        public void Clear() => (gameObject, isLoad) = (null, false);
    }
}
