using ClientOnly.Assets;
using ClientOnly.RoleModule;
using ClientOnly.Scripting;
using Ombrel.Kernal;

namespace ClientOnly.View;

/// <summary>What battles ask of the window.</summary>
public sealed class GamePresentation : IPresentation
{
    public bool Pause
    {
        set => SpriteSheetRenderer.Pause = value;
    }

    public void Render(float deltaTime) => SpriteSheetRenderer.Render(deltaTime);

    /// <summary>The scripts know the texts; without them the key must do.</summary>
    public string GetText(string key) =>
        HostLuaBridge.Functions != null && int.TryParse(key, out int id) ? HostLuaBridge.GetTextFromLua(id) : key;

    public void SetNightMask(float radius)
    {
    }

    public void ShowPreviewMark(bool visible)
    {
    }

    public void EnablePreMove(bool enable)
    {
    }

    public void CleanUpAssets()
    {
        LuaEngine.Instance.GC();
        AssetsFactory.Instance.Clear();
    }

    public void Vibrate(int milliseconds)
    {
    }
}
