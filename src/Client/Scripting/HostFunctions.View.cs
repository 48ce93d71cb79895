using CSCommon.FightStory;
using CSCommon.Guide;

namespace ClientOnly.Scripting;

// The picture, and the modules that scripts use as objects.
internal sealed partial class HostFunctions
{
    private Camera MainCamera => View<CameraMediator>().MainCamera ?? throw new InvalidOperationException("there is no main camera");

    private void AddView()
    {
        Do("SetRenderQuality", lua =>
        {
            var quality = (Config.QualityLevelEnum)lua.Integer(1);
            if (quality == Config.QualityLevel)
                return;
            Config.QualityLevel = quality;
            View<CameraMediator>().UpdateRenderQuality(quality);
        });
        Do("ForceRebuildLayoutGroup", lua => CanvasLayout.Rebuild(lua.Read<RectTransform>(1)!));
        Answer("UIToWorldPoint", lua => MainCamera.WorldToScreenPoint(lua.Vector(1)));
        Answer("ScreenToWorldPoint", lua => MainCamera.ScreenToWorldPoint(lua.Vector(1)));
        Do("SetFPS", lua => Config.FPS = (int)lua.Unsigned(1));
        Do("EnablePerformantRenderer", lua => Config.PerformantRenderer = lua.Boolean(1));
        Do("EnableScreenGrey", lua => View<EffectMediator>().EnableScreenGrey(lua.Boolean(1)));
        Do("SetVibrate", lua => Config.Vibrate = lua.Boolean(1));
        Do("Vibrate", lua => Get<EffectProxy>().Vibrate(lua.Integer(1), (float)lua.Number(2)));
        Do("SetColorTeamIndex", lua => Config.SetColorTeamIndex(lua.Integer(1)));
        Do("SetSpriteRendererLayer", lua => SpriteSheetRenderer.Layer = lua.Integer(1));
        Do("SpriteSheetRendererOpen", _ => SpriteSheetRenderer.Pause = false);
        Do("SpriteSheetRendererPause", _ =>
        {
            SpriteSheetRenderer.Pause = true;
            SpriteSheetRenderer.Clear();
        });
        Do("SetCameraSize", lua => _facade.DispatchEvent(MEventType.UpdateCameraSize, (float)lua.Integer(1)));

        Object("SoundMediator", _facade.RetrieveMediator<SoundMediator>);
        Object("RoleMediator", _facade.RetrieveMediator<RoleMediator>);
        Object("Troops", () => _facade.Presentation.GroupViews);
        Object("CameraMediator", _facade.RetrieveMediator<CameraMediator>);
        Object("GuideProxy", Get<GuideProxy>);
        Object("RogueProxy", Get<RogueProxy>);
        Object("FightStoryProxy", Get<FightStoryProxy>);
        Object("TroopsProxy", Get<TroopsProxy>);
    }
}
