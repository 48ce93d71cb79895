/*
 * Stages fights between two troops to tilt the result of a battle. Update picks a handler by the
 * player's streak: on a win streak the strongest robot is sent to fight at set shares of the
 * battle's time, while in a normal battle the flags that EnableGu left decide whom to help. Both
 * handlers go through IsTimeToCheck, which also carries a running fight forward, so only one fight
 * runs at a time. The robots' AI is paused when a fight begins and resumed when it ends. The
 * searches for strong and weak troops rely on the troop list being sorted by power.
 */
namespace CSCommon.SeasonStage;

/// <summary>
/// Steers how a battle of one player against robots ends, by staging fights: it holds two troops back from what they were
/// about to do and sends them against each other.
/// </summary>
public class WinRateController
{
    private const int LeastTroops = 3;

    /// <summary>Seconds between two looks at the battle.</summary>
    private static readonly fix CheckInterval = MathUtils.Four;

    private readonly SeasonStageProxy _seasonStageProxy;
    private readonly StageProxy _stageProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly TroopsAIProxy _troopsAIProxy;
    private readonly SkillProxy _skillProxy;

    /// <summary>Shares of the battle's time at which the strongest robot is sent to fight while the player wins too often.</summary>
    private readonly fix[] _winTimeline;

    /// <summary>
    /// Both trigger times are compared with the normalized time of the battle, so they are shares
    /// of its length and not seconds.
    /// </summary>
    private readonly fix _triggerTimeForPlayer;
    private readonly fix _triggerTimeForRobot;
    private readonly fix _guForPlayerThreshold;
    private readonly fix _guForRobotThreshold;

    /// <summary>Below this share of the leading player's power the strongest robot needs help.</summary>
    private readonly fix _guForRobotTrigger;

    /// <summary>
    /// The next entry of the win timeline to wait for. It moves on only once a fight has really
    /// been staged, and back when that fight ends in the poison.
    /// </summary>
    private int _index;
    /// <summary>
    /// The first is the strongest robot or a player, the second is always a robot. Both are set as
    /// long as the fighting state lasts.
    /// </summary>
    private TroopData? _troopA;
    private TroopData? _troopB;
    private bool _isFightingState;
    private fix _lastCheckTime;
    /// <summary>
    /// Set by EnableGu and read in normal battles only; a win streak goes by the timeline instead.
    /// </summary>
    private bool _enabledGuForRobot;
    private bool _enabledGuForPlayer;

    public WinRateController(SeasonStageProxy seasonStageProxy)
    {
        _seasonStageProxy = seasonStageProxy;
        _stageProxy = seasonStageProxy.RetrieveProxy<StageProxy>();
        _troopsProxy = seasonStageProxy.RetrieveProxy<TroopsProxy>();
        _troopsAIProxy = seasonStageProxy.RetrieveProxy<TroopsAIProxy>();
        _skillProxy = seasonStageProxy.RetrieveProxy<SkillProxy>();
        MiscConfig.Get(111, out fix[]? winTimeline);
        // Without the row the timeline is empty, and the win streak stages nothing.
        _winTimeline = winTimeline ?? [];
        MiscConfig.Get(112, 0, out _triggerTimeForPlayer);
        MiscConfig.Get(112, 1, out _triggerTimeForRobot);
        MiscConfig.Get(123, 0, out _guForPlayerThreshold);
        MiscConfig.Get(123, 1, out _guForRobotThreshold);
        MiscConfig.Get(123, 2, out _guForRobotTrigger);
    }

    /// <summary>The battle is made easier.</summary>
    public bool IsWelfare { get; set; }

    private List<TroopData> Troops => _troopsProxy.Manager.Troops;

    public void Clear()
    {
        _index = 0;
        _isFightingState = false;
        _troopA = _troopB = null;
        _lastCheckTime = fix.Zero;
        _enabledGuForRobot = _enabledGuForPlayer = false;
        IsWelfare = false;
    }

    /// <summary>Keeps of the two sides that chance has chosen those whose powers call for it.</summary>
    /// <returns>Whether one is left.</returns>
    public bool EnableGu(ref bool forPlayer, ref bool forRobot)
    {
        // The ranking comes first because the searches below take the first or last match in list
        // order.
        _troopsProxy.Manager.UpdateTroopsRank();
        long playerPower = GetMaxPowerPlayer()?.Power ?? 0;
        bool enough = Troops.Count >= LeastTroops;
        // A side can only be switched off here, never on. Were the threshold 0.2, the robots' side
        // would stay on as long as the player has at most 1.2 times the strongest robot's power.
        forRobot = forRobot && enough && GetMaxPowerRobot() is { } strongest
            && MathUtils.PowerRatio(playerPower, strongest.Power) <= fix.One + _guForRobotThreshold;
        // The weakest robot is sought outside the player's camp; the player must reach at least
        // one less the threshold of its power.
        forPlayer = forPlayer && enough && GetMinPowerRobot(GetMaxPowerPlayer()?.Camp ?? 0) is { } weakest
            && MathUtils.PowerRatio(playerPower, weakest.Power) >= fix.One - _guForPlayerThreshold;
        // The outcome is kept for NormalHandler as well as handed back through the parameters.
        _enabledGuForPlayer = forPlayer;
        _enabledGuForRobot = forRobot;
        return forPlayer || forRobot;
    }

    public void Update(fix deltaTime)
    {
        // With any other streak nothing is staged, and a running fight isn't carried forward
        // either.
        if (_seasonStageProxy.Streak == SeasonStageProxy.StreakEnum.Win)
            WinStreakHandler();
        else if (_seasonStageProxy.Streak == SeasonStageProxy.StreakEnum.Normal)
            NormalHandler();
    }

    private void WinStreakHandler()
    {
        // IsTimeToCheck has to stay first in this condition, since it moves the running fight on
        // even when the timeline is used up.
        if (!IsTimeToCheck() || _index >= _winTimeline.Length || _stageProxy.NormalizedTime < _winTimeline[_index])
            return;
        SetActor();
        // SetActor may find no fitting pair. The entry then stays, and is tried again at the next
        // look.
        if (_isFightingState)
            _index++;
    }

    private void NormalHandler()
    {
        if (!IsTimeToCheck())
            return;
        // IsTimeToCheck has passed only with three troops or more, so the first entry exists. The
        // robot is helped only while a player leads and the strongest robot's share of that power
        // is below the trigger.
        if (_enabledGuForRobot && _stageProxy.NormalizedTime >= _triggerTimeForRobot && !Troops[0].IsRobot
            && GetMaxPowerRobot() is { } robot && MathUtils.PowerRatio(robot.Power, Troops[0].Power) < _guForRobotTrigger)
        {
            SetActor();
        }
        if (_enabledGuForPlayer && _stageProxy.NormalizedTime >= _triggerTimeForPlayer)
            SetActorForPlayer(TriggerGuForPlayer());
    }

    /// <summary>A staged fight goes on with every frame; new ones begin at most every four seconds.</summary>
    private bool IsTimeToCheck()
    {
        if (Troops.Count < LeastTroops)
            return false;
        // A running fight takes the whole frame: false keeps the handlers from staging another
        // over it.
        if (_isFightingState)
        {
            AssembleAndFight();
            return false;
        }
        if (_stageProxy.Time - _lastCheckTime < CheckInterval)
            return false;
        // The time is noted even if the caller then stages nothing, so the next look is a full
        // interval away.
        _lastCheckTime = _stageProxy.Time;
        return true;
    }

    private void SetActor()
    {
        // If the strongest living robot stands in the poison nothing is staged; the next strongest
        // doesn't take its place. The opponent must be of another camp.
        if (GetMaxPowerRobot() is not { IsStayPoison: false } strongest || GetMinPowerRobot(strongest.Camp) is not { } weakest)
            return;
        StartFight(strongest, weakest);
        _troopsProxy.ExitFightState(strongest);
        _troopsProxy.ExitFightState(weakest);
        // With their AI paused, the two don't follow plans of their own while they are being
        // steered. EndFight resumes it.
        _troopsAIProxy.PauseAI(strongest, true);
        _troopsAIProxy.PauseAI(weakest, true);
    }

    /// <summary>The player is sent a robot to beat; the player's troop itself stays free.</summary>
    private void SetActorForPlayer(TroopData? player)
    {
        // The player must be at least as strong as the robot, or the fight could not serve to give
        // a win.
        if (player is not { IsStayPoison: false } || GetMinPowerRobot(player.Camp) is not { } weakest || player.Power < weakest.Power)
            return;
        StartFight(player, weakest);
        _troopsProxy.ExitFightState(weakest);
        _troopsAIProxy.PauseAI(weakest, true);
    }

    private void StartFight(TroopData troopA, TroopData troopB)
    {
        _troopA = troopA;
        _troopB = troopB;
        _isFightingState = true;
    }

    /// <summary>
    /// One frame of the staged fight: end it if a troop is dead or in the poison, close the
    /// distance if the second is out of its attack radius, otherwise attack.
    /// </summary>
    private void AssembleAndFight()
    {
        TroopData a = _troopA!;
        TroopData b = _troopB!;
        bool isOver = a.IsDead || b.IsDead;
        if (isOver || a.IsStayPoison || b.IsStayPoison)
        {
            // A fight that ended in the poison is staged once more.
            if (!isOver && _seasonStageProxy.Streak == SeasonStageProxy.StreakEnum.Win)
                _index--;
            EndFight(a, b);
        }
        else if (b.IsFarAwayTarget(a, b.AttackRadius))
        {
            // Points from the second troop to the first. With a at x 5 and b at x 1 it is 4 along
            // x: b heads for a, and a, if a robot, goes the opposite way to meet it. A player
            // isn't moved.
            fix3 way = a.Position - b.Position;
            Approach(b, way);
            if (a.IsRobot)
                Approach(a, -way);
        }
        else
        {
            if (a.IsRobot)
                Attack(a, b);
            // No check for a robot is needed, as both ways of staging a fight choose the second
            // troop among the robots.
            Attack(b, a);
            if (a.IsRobot)
                _skillProxy.UseSkill(a, SkillKinds.Fight);
            if (b.IsRobot)
                _skillProxy.UseSkill(b, SkillKinds.Fight);
        }
    }

    private void EndFight(TroopData a, TroopData b)
    {
        _isFightingState = false;
        // A player's AI was never paused for the fight, so only a living robot gets it back here.
        if (a is { IsDead: false, IsRobot: true })
            _troopsAIProxy.PauseAI(a, false);
        if (!b.IsDead)
            _troopsAIProxy.PauseAI(b, false);
        _troopA = _troopB = null;
    }

    private void Approach(TroopData troop, fix3 way)
    {
        // The heading is an angle in the ground plane, taken from z and x; height plays no part.
        _troopsProxy.Move(troop, fix.Atan2(way.z, way.x));
        _skillProxy.UseSkill(troop, SkillKinds.Escape);
    }

    private void Attack(TroopData troop, TroopData target)
    {
        // This is called every frame in reach. Leaving early lets an attack under way go on with
        // its target.
        if (troop.IsAttacking)
            return;
        troop.Target = target;
        _troopsProxy.EnterFightState(troop);
    }

    // The troops stand by power, the strongest first.
    private TroopData? GetMaxPowerPlayer()
    {
        // Unlike the searches for robots, this one counts dead troops too.
        for (int i = 0; i < Troops.Count; i++)
        {
            if (!Troops[i].IsRobot)
                return Troops[i];
        }
        return null;
    }

    private TroopData? GetMaxPowerRobot()
    {
        for (int i = 0; i < Troops.Count; i++)
        {
            if (Troops[i] is { IsRobot: true, IsDead: false })
                return Troops[i];
        }
        return null;
    }

    /// <summary>
    /// Walks from the weak end of the list, passing over the dead, those in the poison and the
    /// given camp, so that a troop isn't set against its own side.
    /// </summary>
    private TroopData? GetMinPowerRobot(int exceptCamp)
    {
        for (int i = Troops.Count - 1; i >= 0; i--)
        {
            if (Troops[i] is { IsRobot: true, IsDead: false, IsStayPoison: false } troop && troop.Camp != exceptCamp)
                return troop;
        }
        return null;
    }

    /// <summary>A player in the third place or below.</summary>
    private TroopData? TriggerGuForPlayer()
    {
        // Index 2 is the third place. Players in the first two places are passed over, and null
        // then makes SetActorForPlayer do nothing.
        for (int i = 2; i < Troops.Count; i++)
        {
            if (!Troops[i].IsRobot)
                return Troops[i];
        }
        return null;
    }
}
