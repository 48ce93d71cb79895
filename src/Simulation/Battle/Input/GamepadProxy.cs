using Protocol;

namespace CSCommon.Gamepad;

/// <summary>
/// Touches never change a battle directly: they are sent, come back in a frame with everybody's, and are applied there by
/// every client alike.
/// </summary>
public class GamepadProxy(GameFacade facade) : Proxy(facade)
{
    // Button ids, as scripts, views and all clients know them.
    public const int CommonSkillSlotIndex1 = 1;
    public const int CommonSkillSlotIndex2 = 2;
    public const int CommonSkillSlotIndex3 = 3;
    public const int MinCommonSkillSlotIndex = CommonSkillSlotIndex1;
    public const int MaxCommonSkillSlotIndex = CommonSkillSlotIndex3;
    public const int BeastSkillSlotIndex = 4;
    public const int HeroSkillSlotIndex = 10;
    public const int ShortcutIndex = 20;
    public const int AutoFightSwitch = 30;
    public const int ExitDungeonBtn = 31;
    public const int TowerDefenceAutoSkillTrue = 32;
    public const int PrepareNextWave = 32;
    public const int TowerDefenceAutoSkillFalse = 33;
    public const int FightStoryAddRole = 70;
    public const int FightStoryRemoveRole = 71;
    public const int FightStoryRoleMove = 72;
    public const int FightStoryUpdateRolePos = 73;

    /// <summary>With a hero's skill slot: take over that hero's troop.</summary>
    public const int SwitchTroopAdd = 30;

    private const int LastFixedButton = 40;
    private const int SyncInterval = 60;
    private const int StopInterval = 5;
    private const int ManualPause = 2;

    private readonly CsPlayerInputReq _csInput = new() { Input = new() };
    private TroopsProxy _troopsProxy = null!;
    private SkillProxy _skillProxy = null!;
    private PropProxy _propProxy = null!;
    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private UnitsAIProxy _unitsAIProxy = null!;
    private FightStoryProxy _fightStoryProxy = null!;
    private TowerDefenceAIProxy _towerDefenceAIProxy = null!;

    public GamepadManager Manager { get; } = new();

    public override void Start()
    {
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _propProxy = RetrieveProxy<PropProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _unitsAIProxy = RetrieveProxy<UnitsAIProxy>();
        _fightStoryProxy = RetrieveProxy<FightStoryProxy>();
        _towerDefenceAIProxy = RetrieveProxy<TowerDefenceAIProxy>();
    }

    public override void Clear()
    {
        Manager.ClearInput();
        Manager.NextStop = int.MaxValue;
        Manager.IsHeldInFrames = false;
    }

    public static bool IsCommonSkillButton(int button) => button < HeroSkillSlotIndex;

    /// <summary>Sends what the player did; it waits where nothing may be sent.</summary>
    public void SendInputReq()
    {
        if (!Manager.HasInput && Manager.IsHeldInFrames && LogicFrame.FrameIndex >= Manager.NextStop)
            Manager.JoystickState = CsJoystickState.Stop;
        if (LogicFrame.IsWatched || !Manager.HasInput)
            return;
        if (_stageProxy.AutoFight && (!_stageProxy.Mode.ChoosesFighters || Manager.TargetId == 0))
            return;

        _csInput.FrameIndex = LogicFrame.FrameIndex;
        CsInput input = _csInput.Input;
        input.JoystickState = Manager.JoystickState;
        input.Radians = (int)(Manager.Radians * 1000f);
        input.JoyButton = Manager.ButtonWord;
        input.Directionx = (int)(Manager.Direction.X * 1000f);
        input.Directiony = (int)(Manager.Direction.Y * 1000f);
        input.TargetId = Manager.TargetId;
        if (input.JoystickState != CsJoystickState.Roll)
            DispatchEvent(MEventType.StopPreMove);
        if (LogicFrame.IsLocalMode)
            FakeServer.Input(input);
        else
            SendMessage(MNetwork.NetChannel.BattleField, CsMsgType.MsgPlayerInputReq, _csInput);
        if (!LogicFrame.IsLocalMode && input.JoystickState != CsJoystickState.NoInput)
            Manager.NextStop = input.JoystickState == CsJoystickState.Stop ? LogicFrame.FrameIndex + StopInterval : int.MaxValue;
        Manager.ClearInput();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        for (int i = 0; i < frame.Players.Count; i++)
        {
            CsPworldPlayer player = frame.Players[i];
            if (player.Uin == GameState.Manager.Uin && player.Gaming?.Input is { JoystickState: not CsJoystickState.NoInput } input)
                Manager.IsHeldInFrames = input.JoystickState == CsJoystickState.Roll;
        }
        if (GameState.IsFinished || _stageProxy.Mode.HandleInput(frame))
            return;
        for (int i = 0; i < frame.Players.Count; i++)
        {
            CsPworldPlayer player = frame.Players[i];
            if (_stageProxy.TroopInfos.TryGetValue(player.Uin, out StageProxy.TroopInfo? info) && info.PlayerData != null)
                info.PlayerData.State = player.State;
            if (_troopsProxy.Manager.GetTroopData(player.Uin) is not { } troop || player.State == PworldPlayerState.PpsRobot)
                continue;
            if (troop.IsMine)
                SyncMyView(troop, player);
            PlayerInputHandle(player, troop);
            _troopsProxy.UpdateOnlineState(troop, player.State);
        }
    }

    // The own troop's picture runs ahead of the frames: now and then it is brought back in line.
    private void SyncMyView(TroopData troop, CsPworldPlayer player)
    {
        CsJoystickState stick = player.Gaming?.Input?.JoystickState ?? CsJoystickState.NoInput;
        if (troop.IsJoystickRoll && stick == CsJoystickState.Stop)
            DispatchEvent(MEventType.SyncRolePositionAndRotationLerp, troop);
        if (LogicFrame.FrameIndex % SyncInterval == 0)
        {
            DispatchEvent(
                stick == CsJoystickState.Roll ? MEventType.SyncRolePositionAndRotationLerp : MEventType.SyncRolePositionAndRotation, troop);
        }
    }

    private void PlayerInputHandle(CsPworldPlayer player, TroopData troop)
    {
        TroopData acting = _troopsProxy.ControlTroopOf(player.Uin) ?? troop;
        acting.IsJoystickRoll = false;
        if (player.Gaming?.Input is not { } input)
            return;
        if (!acting.IsDead)
        {
            uint word = (uint)input.JoyButton;
            for (int button; (button = GamepadManager.DecodeButton(ref word)) != 0;)
                HandleButton(button, input, troop, acting);
        }
        if (input.TargetId != 0)
        {
            if (_stageProxy.Mode.ChoosesFighters)
                _stageProxy.Mode.GoFight(input.TargetId);
            else if (!acting.IsDead)
                _troopsProxy.ManualSelectTarget(acting, input.TargetId);
        }
        if (acting.CanMove)
            PlayerMoveHandle(input, acting);
    }

    private void HandleButton(int button, CsInput input, TroopData troop, TroopData acting)
    {
        switch (button)
        {
            case < HeroSkillSlotIndex:
                _skillProxy.UseSkill(troop, button, true);
                break;
            case < ShortcutIndex:
                if (CanUseHeroSkill(troop, acting, button))
                    _skillProxy.UseSkill(troop, button, true);
                break;
            case < AutoFightSwitch:
                _propProxy.UseShortcut(acting, button);
                break;
            case AutoFightSwitch:
                _troopsProxy.SwitchAutoState(acting);
                break;
            case ExitDungeonBtn:
                _stageProxy.Mode.ConfirmExitDungeon(acting);
                break;
            case TowerDefenceAutoSkillTrue or TowerDefenceAutoSkillFalse:
                if (_stageProxy.IsNight)
                    _stageProxy.Mode.SetAutoSkill(troop.Id, button == TowerDefenceAutoSkillTrue);
                break;
            case <= LastFixedButton:
                break;
            case >= FightStoryAddRole and <= FightStoryUpdateRolePos:
                HandleStory(button, input);
                break;
            default:
                if (_stageProxy.IsTowerDefence)
                    _troopsProxy.SwithTroop(troop.Id, button - SwitchTroopAdd);
                break;
        }
    }

    private bool CanUseHeroSkill(TroopData troop, TroopData acting, int slot) =>
        _skillProxy.Manager.GetSkill(troop, slot)?.Hero is { IsDead: false, IsStun: false, IsTaunt: false, IsConfusion: false }
        && !acting.IsDisableControl;

    // Story operations move any unit: they belong to battles that nobody else computes.
    private void HandleStory(int button, CsInput input)
    {
        if (!LogicFrame.IsLocalMode)
            return;
        fix x = input.Directionx / MathUtils.PrecisionFix;
        fix z = input.Directiony / MathUtils.PrecisionFix;
        fix value = input.Radians / MathUtils.PrecisionFix;
        switch (button)
        {
            case FightStoryAddRole:
                _fightStoryProxy.SpawnMonster((int)input.TargetId, x, z, value, true);
                break;
            case FightStoryRemoveRole:
                _fightStoryProxy.RemoveMonster(input.TargetId, true);
                break;
            case FightStoryRoleMove:
                _fightStoryProxy.RoleMoveToPos(input.TargetId, x, z, value);
                break;
            case FightStoryUpdateRolePos:
                _fightStoryProxy.UpdateRolePos(input.TargetId, x, z, value, true);
                break;
        }
    }

    private void PlayerMoveHandle(CsInput input, TroopData acting)
    {
        if (input.JoystickState == CsJoystickState.NoInput)
            return;
        bool roll = input.JoystickState == CsJoystickState.Roll;
        fix radians = input.Radians / MathUtils.PrecisionFix;
        if (_stageProxy.IsTowerDefence)
        {
            MoveLeader(acting, roll, radians);
        }
        else if (roll)
        {
            _troopsProxy.SetAutoState(acting, false);
            acting.IsJoystickRoll = true;
            _troopsProxy.StopChasing(acting);
            _troopsProxy.Move(acting, radians);
            if (acting.IsMine)
                DispatchEvent(MEventType.RemoveNearbyEnemyHead);
        }
        else
        {
            _troopsProxy.StopMove(acting);
            if (!acting.IsMine)
                return;
            DispatchEvent(MEventType.ShowNearbyEnemyHead);
            DispatchEvent(MEventType.StopPreMove);
        }
    }

    private void MoveLeader(TroopData acting, bool roll, fix radians)
    {
        if (acting.MainLeader is not { } leader)
            return;
        _towerDefenceAIProxy.AIWaitForSecond(leader, ManualPause);
        leader.TDDefendPointIdx = -1;
        if (roll)
        {
            _unitsAIProxy.StopFight(leader);
            _roleProxy.MoveRole(leader, radians);
        }
        else
        {
            _roleProxy.StopMove(leader, false);
        }
    }
}
