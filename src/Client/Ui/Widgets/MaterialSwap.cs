using System.Collections;

namespace ClientOnly.UI;

/// <summary>Gives a graphic another material for a while, and its own back.</summary>
internal sealed class MaterialSwap(Graphic graphic)
{
    private Material? _cacheOriginalMaterial;
    private bool _keepsOriginal;
    private string _cacheMaterialAssetName = "";
    private Routine? _restoring;

    /// <param name="done">When the material is seen; not called for one that was replaced before it came.</param>
    /// <param name="restoreTime">Seconds until the own material comes back; below 0 it doesn't by itself.</param>
    public void Set(string? path, Action? done, float restoreTime, bool isLocalized)
    {
        KeepOriginal();
        if (string.IsNullOrEmpty(path))
            Release();
        _cacheMaterialAssetName = path ?? "";
        if (_cacheMaterialAssetName.Length == 0)
        {
            graphic.Material = null;
            return;
        }
        UIFramework.AssetBridge?.LoadNewMaterial(graphic.InstanceId, graphic.SceneObject, _cacheMaterialAssetName, loaded =>
        {
            if (loaded.Name != _cacheMaterialAssetName || !graphic.Alive())
                return;
            graphic.Material = loaded.Asset;
            done?.Invoke();
            if (restoreTime > -1f)
                _restoring = RoutineRunner.Main.Start(RestoreLater(restoreTime));
        }, isLocalized);
    }

    /// <param name="stopsLoading">A material that is still on its way won't be shown.</param>
    public void Restore(bool stopsLoading = true)
    {
        KeepOriginal();
        if (stopsLoading)
        {
            Release();
            _cacheMaterialAssetName = "";
        }
        graphic.Material = _cacheOriginalMaterial;
    }

    /// <summary>Lets go of the loaded material.</summary>
    public void Release()
    {
        if (_cacheMaterialAssetName.Length > 0)
            UIFramework.AssetBridge?.RemoveNewMaterial(graphic.InstanceId, _cacheMaterialAssetName);
    }

    public void StopRestoring() => _restoring?.Stop();

    /// <summary>None is a material too: the built-in one.</summary>
    private void KeepOriginal()
    {
        if (_keepsOriginal)
            return;
        (_keepsOriginal, _cacheOriginalMaterial) = (true, graphic.Material);
    }

    private IEnumerator RestoreLater(float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (graphic.Alive())
            Restore();
    }
}
