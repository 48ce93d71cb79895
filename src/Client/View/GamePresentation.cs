using Ombrel.Kernal;

namespace ClientOnly.View;

/// <summary>What battles ask of the window.</summary>
public sealed class GamePresentation : IPresentation
{
    private TargetMarks? _targetMarks;

    public bool Pause
    {
        set => SpriteSheetRenderer.Pause = value;
    }

    public object? GroupViews => Find<GroupsMediator>()?.Groups;

    public void Render(float deltaTime) => SpriteSheetRenderer.Render(deltaTime);

    /// <summary>The key itself when there is no text for it.</summary>
    public string GetText(string key) => UIFramework.Localization?.GetString(key) is { Length: > 0 } text ? text : key;

    public void ShowNightMask(bool visible)
    {
        if (Find<MapMediator>() is not { } map)
            return;
        if (visible)
            map.ShowNightCityMask();
        else
            map.HideNightCityMask();
    }

    public void ShowTargetMarks(List<RoleData> targets, bool visible)
    {
        if (HostLuaBridge.Facade is { } facade)
            (_targetMarks ??= new TargetMarks(facade)).Show(targets, visible);
    }

    public void EnablePreMove(bool enable)
    {
        if (Find<GamepadMediator>() is { } gamepad)
            gamepad.EnablePreMove = enable;
    }

    public void CleanUpAssets()
    {
        LuaEngine.Instance.GC();
        AssetsFactory.Instance.Clear();
    }

    public void Vibrate(long milliseconds, float amplitude) => Vibration.Vibrate(milliseconds, amplitude);

    private static T? Find<T>() where T : Mediator => HostLuaBridge.Facade?.RetrieveMediator<T>();
}
