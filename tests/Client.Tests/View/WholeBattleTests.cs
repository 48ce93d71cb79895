using System.Numerics;
using CSCommon.Buff;
using CSCommon.Fight;
using CSCommon.Gamepad;
using CSCommon.GroupAdapter.Data;
using CSCommon.Role;
using CSCommon.Troops.Data;
using Protocol;

namespace Ombrel.Client.Tests.View;

/// <summary>
/// What must hold of everybody alive, whatever happens in a battle. Each module may be right by itself and yet leave something
/// behind that another one trips over: that shows here.
/// </summary>
public sealed class WholeBattleTests : IDisposable
{
    private const int FramesPerSecond = 10;

    private readonly ViewGame _game = new();
    private readonly BattleDriver _driver;
    private readonly StageProxy _stage;
    private readonly FightProxy _fights;
    private readonly GroupAdapterManager _groups;
    private readonly Dictionary<RoleData, Known> _known = [];
    private int _now;

    public WholeBattleTests()
    {
        _driver = new(_game.Facade);
        _stage = _game.Facade.RetrieveProxy<StageProxy>();
        _fights = _game.Facade.RetrieveProxy<FightProxy>();
        _groups = _game.Facade.RetrieveProxy<GroupAdapterProxy>().Manager;
    }

    /// <summary>Each battle has one of its own.</summary>
    private BuffManager Buffs => _game.Facade.RetrieveProxy<BuffProxy>().Manager;

    public static TheoryData<string> Samples => [.. LocalServer.Battles];

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(Samples))]
    public void AMinuteOfEachBattleMakesSense(string sample)
    {
        _driver.Enter(BattleDriver.Sample(sample));
        Play(60, new Random(1));
    }

    /// <summary>What a night leaves behind shows by day.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void NightsAndTheDaysBetweenMakeSense(int seed)
    {
        var random = new Random(seed);
        CsPworldEnterRes night = BattleDriver.Sample("tower-defence");
        for (int day = 1; day <= 2; day++)
        {
            night.PworldRoom.RoomInfo.Day = day;
            _driver.Enter(night.Clone());
            Play(90, random);
        }
    }

    /// <summary>As people do: two seconds on the way somewhere, four at rest, and each skill as soon as it is ready.</summary>
    private void Play(int seconds, Random random)
    {
        GamepadManager input = _game.Facade.RetrieveProxy<GamepadProxy>().Manager;
        RoleManager units = _game.Facade.RetrieveProxy<RoleProxy>().Manager;
        float way = 0f;
        for (int i = 0; i < seconds * FramesPerSecond && !_driver.IsFinished; i++, _now++)
        {
            int moment = i % (6 * FramesPerSecond);
            if (moment == 0)
                way = random.Next(-3142, 3142) / 1000f;
            if (moment < 2 * FramesPerSecond)
                (input.JoystickState, input.Radians) = (CsJoystickState.Roll, way);
            else if (moment == 2 * FramesPerSecond)
                input.JoystickState = CsJoystickState.Stop;
            input.AddButton(GamepadProxy.HeroSkillSlotIndex + i / FramesPerSecond % 3);
            _driver.Play(1);
            foreach (RoleData unit in units.RoleDic.Values)
            {
                if (unit is { IsDead: false, Grid: not null }) // who is nowhere serves as a pattern
                    LookAt(unit);
            }
        }
    }

    private void LookAt(RoleData unit)
    {
        if (!_known.TryGetValue(unit, out Known? known))
            _known.Add(unit, known = new());
        Never("is in no group", 0f, unit.Group == null || _groups.GetGroup(unit.Group.Id) != unit.Group);
        GroupData group = unit.Group!;

        bool fights = _fights.FindFightBase(unit, out List<FightBase>? running) && running.Exists(fight => fight.IsRunning);
        Never("attacks without a fight", 1f, unit.IsAttacking && !fights);
        bool isIdle = !fights && unit.Position == known.Place && unit is { IsBeast: false, Group.StaticForever: false };
        Never("stands among enemies while its group fights", 8f, isIdle && group.IsAttacking && _groups.GroupList.Exists(other =>
            other.Camp != group.Camp && !other.IsDead && !other.IsInvincible && (other.Position - unit.Position).length < group.AttackRadius));
        known.Place = unit.Position;

        bool isFree = !fights && Buffs.GetBuff(unit.Id) is not { Count: > 0 } && Buffs.GetBuff(group.Id) is not { Count: > 0 };
        // Quicksand has no buff, but lets go soon.
        Never("is held by nothing", 3f, isFree && (unit.IsStun || unit.IsFear || unit.IsConfusion || unit.IsTaunt || unit.IsImmobility
            || unit.DisableAttack || unit.DisableSkill));
        Never("is protected by nothing", 3f, isFree && !unit.IsBeast && (unit.IsInvincible || unit.DisableDeath || unit.IsImmunity
            || unit.IsImmunitySpeed || unit.IsImmunityAttack));
        if (isFree && unit.HasAttributes)
        {
            // Soldiers, levels and the day change attributes, too.
            (int, int, bool) cause = (group.Followers.Sum(soldier => (int)soldier.Id), (group as TroopData)?.Level ?? 0, _stage.IsNight);
            Never("has kept something of a buff", 0f, !known.IsFree && cause == known.Cause && !known.Attributes.SequenceEqual(unit.Attribute));
            known.Cause = cause;
            known.Attributes.Copy(unit.Attribute);
        }
        known.IsFree = isFree;

        if (_game.Get<RoleMediator>().GetRole(unit.Id) is { } picture)
        {
            Vector3 place = picture.Position with { Y = 0f };
            bool rests = Vector3.Distance(place, known.Picture) < 0.005f;
            bool isSentOn = !unit.IsStatic && (!group.IsStatic || group.IsAttacking);
            Never("runs on the spot", 0.5f, rests && !isSentOn && picture.IsWalking);
            Never("is seen where it isn't", 0.5f, rests && unit.IsStatic && Vector3.Distance(place, picture.RealPosition with { Y = 0f }) > 1f);
            known.Picture = place;
        }

        // For so many seconds it may be.
        void Never(string what, float patience, bool isSo)
        {
            if (!isSo)
            {
                known.Since.Remove(what);
                return;
            }
            known.Since.TryAdd(what, _now);
            float seconds = (float)(_now - known.Since[what]) / FramesPerSecond;
            if (seconds >= patience)
            {
                Assert.Fail($"{_driver.Result.Id}, frame {_game.Facade.LogicFrame.FrameIndex}: {unit.GetType().Name} {unit.Id} of "
                    + $"{unit.Group?.GetType().Name} {unit.Group?.Id} {what}, for {seconds} s");
            }
        }
    }

    /// <summary>A unit as it was seen last, and since when something is odd about it.</summary>
    private sealed class Known
    {
        public readonly Dictionary<string, int> Since = [];
        public readonly Properties Attributes = new();
        public (int Soldiers, int Level, bool IsNight)? Cause;
        public bool IsFree;
        public fix3 Place;
        public Vector3 Picture;
    }
}
