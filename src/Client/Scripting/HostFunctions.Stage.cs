using System.Globalization;
using System.Numerics;
using CSCommon.ArenaTop;
using CSCommon.Campaign;
using CSCommon.Loading;
using CSCommon.SeasonArena;
using CSCommon.SoldierSpawner;
using Protocol;

namespace ClientOnly.Scripting;

// Entering, steering and leaving battles.
internal sealed partial class HostFunctions
{
    private GamepadManager Input => Get<GamepadProxy>().Manager;

    private void AddStage()
    {
        Do("FirstUIPanelWasShown", _ => SceneObject.Find("/GameEntry")?.GetComponent<GameEntry>()?.FirstUIPanelWasShown());
        Do("EnterStage", _ => EnterStage());
        Do("GiveUpStage", _ => GiveUpStage());
        Do("ExitStage", _ => Get<StageProxy>().ExitStage());
        Do("Pause", lua => _facade.Pause = lua.Boolean(1));
        Do("SetGamePause", lua =>
        {
            if (Get<StageProxy>().CanPauseGame)
                Get<GameStateProxy>().Pause = lua.Boolean(1);
        });
        Do("GameStart", _ => GameStart());
        Do("MsgPWorldLeaveRes", _ => Get<StageProxy>().MsgPWorldLeaveRes());
        Do("UpdateLoadingProgress", lua => Get<LoadingProxy>().UpdateLuaLoading(lua.Integer(1)));
        Do("SetTimeScale", lua => _facade.LogicFrame.SetTimeScale((float)lua.Number(1)));
        Do("SkipFight", _ => _facade.FakeServer.Skip());
        Do("DontRender", lua => _facade.LogicFrame.DontRender = lua.Boolean(1));
        Do("SetBattleBacktrackId", lua => _facade.GameRecorder.ReadyPlayer((CsPworldType)lua.Unsigned(1)));
        Do("Replay", lua => _facade.GameRecorder.ReadyPlayer(lua.Text(1), (CsPworldType)lua.Integer(2), lua.Read<Action<bool>>(3)));

        Do("UseSkill", lua => Input.AddButton(lua.Integer(1)));
        Do("SelectTarget", lua => Input.TargetId = lua.Unsigned(1));
        Do("PrepareNextWave", _ =>
        {
            if (Get<CampaignProxy>().IsEnabled)
                Input.AddButton(GamepadProxy.PrepareNextWave);
        });
        Do("FightStoryNetOp", lua => FightStoryNetOp(lua.Text(1)));
        Change("FillAnger", _ => Get<SkillProxy>().FillAnger());
        Do("DisableMove", lua => DisableMove(lua));
        Do("SetObservedTroop", lua =>
        {
            if (lua.Read<TroopData>(1) is { } troop)
                Get<TroopsProxy>().SetObservedTroop(troop);
        });
        Answer("GetUnitsCount", _ => Get<GroupAdapterProxy>().GetUnitsCount);
        Answer("GetPickupSoldiers", _ => Get<SoldierSpawnerProxy>().PickupSoldiers);
        Answer("GetCampaignPlayerInfo", lua => ScriptValue.Host(Get<CampaignProxy>().GetCampaignPlayerInfo(lua.Unsigned(1))));

        // The first argument of both previews means nothing.
        Do("PreviewRogue", lua => PreviewRogue(lua.Integer(2), true));
        Do("ClearRoguePreview", lua => PreviewRogue(lua.Integer(2), false));
        Change("AddRogueAbility", lua => Get<RogueProxy>().AddAbility(lua.Integer(1), 0, false, null));
    }

    private void EnterStage()
    {
        StageProxy stage = Get<StageProxy>();
        if (stage.IsInStage)
            stage.EnterStage();
        else
            Log.Error(" 没有收到进副本协议，为什么调用进入关卡？");
    }

    private void GiveUpStage()
    {
        if (Get<ArenaTopProxy>() is { IsEnabled: true } arenaTop)
            arenaTop.GiveUp();
        else if (Get<SeasonArenaProxy>() is { IsEnabled: true } seasonArena)
            seasonArena.GiveUp();
        else if (Get<CampaignProxy>() is { IsEnabled: true } campaign)
            campaign.GiveUp();
    }

    /// <summary>An online battle is started by its server.</summary>
    private void GameStart()
    {
        if (!Get<StageProxy>().IsInStage)
            Log.Error("不在副本中为什么调用了开始游戏？");
        else if (_facade.LogicFrame.IsLocalMode || _facade.LogicFrame.IsReplay)
            Get<GameStateProxy>().GameStart(0);
    }

    /// <summary>One input of a story: button, target, radians and the direction's x and y.</summary>
    private void FightStoryNetOp(string operation)
    {
        StageProxy stage = Get<StageProxy>();
        GameStateManager state = Get<GameStateProxy>().Manager;
        if (stage.IsTowerDefence && !stage.IsNight && state.IsFinished)
            state.IsFinished = false;

        string[] parts = operation.Split(',');
        int.TryParse(parts[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out int button);
        int.TryParse(parts[1], NumberStyles.Integer, CultureInfo.InvariantCulture, out int target);
        float radians = ReadNumber(parts[2]);
        var direction = new Vector2(ReadNumber(parts[3]), ReadNumber(parts[4]));
        Input.AddButton(button);
        Input.TargetId = unchecked((uint)target);
        Input.Radians = radians;
        Input.Direction = direction;
    }

    private static float ReadNumber(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) ? number : 0f;

    /// <summary>Counts: what was disabled twice must be enabled twice.</summary>
    private void DisableMove(LuaRuntime lua)
    {
        if (Get<TroopsProxy>().Manager.MyTroop is not { } troop)
            return;
        bool disable = lua.Boolean(1);
        _facade.RetrieveMediator<GamepadMediator>()?.DisableJoystick(disable);
        if (!Get<StageProxy>().MayChange("DisableMove"))
            return;
        Get<TroopsProxy>().StopMove(troop);
        troop.IsDisableControl = disable;
    }

    private void PreviewRogue(int abilityId, bool enable)
    {
        RogueProxy rogue = Get<RogueProxy>();
        if (rogue.GetAbility(abilityId) is { } ability)
            rogue.SetAbilityTargetPreview(ability, enable);
    }

    /// <summary>What changes a battle at once, and not by its next frame, is done only where nobody else computes it.</summary>
    private void Change(string name, Action<LuaRuntime> change) => Do(name, lua =>
    {
        if (Get<StageProxy>().MayChange(name))
            change(lua);
    });
}
