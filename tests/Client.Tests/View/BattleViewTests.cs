using System.Numerics;
using ClientOnly.Groups;
using ClientOnly.Movement;
using ClientOnly.View;
using CSCommon.Rogue;
using Frame;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>A whole battle with its views, at sixty drawn frames a second.</summary>
[Collection("window")]
public sealed class BattleViewTests : IDisposable
{
    private readonly SceneObject _scene = MediatorTests.BuildScene();
    private readonly GameFacade _facade;
    private readonly BattleDriver _driver;

    public BattleViewTests()
    {
        MiscConfig.Load();
        CSCommon.Role.Data.Properties.ReadDefinitions();
        _facade = new GameFacade(new GamePresentation(), MediatorManager.Create);
        _driver = new(_facade);
    }

    public void Dispose()
    {
        _facade.Dispose();
        ClientOnly.Assets.AssetsFactory.Destroy();
        SceneManager.Reset();
        Clock.Reset();
    }

    private Dictionary<uint, Role> Roles => _facade.RetrieveMediator<RoleMediator>()!.RoleDic;

    private void Draw(int frames)
    {
        for (int i = 0; i < frames && !_driver.IsFinished; i++)
        {
            Clock.Advance(1f / 60);
            _facade.Update(Clock.DeltaTime);
        }
    }

    [Fact]
    public void ArrowsMarkTheUnitsThatAnAbilityWouldReach()
    {
        _driver.Enter(BattleDriver.Sample("duel"));
        Draw(30);
        RogueProxy rogue = _facade.RetrieveProxy<CSCommon.Rogue.RogueProxy>();
        CSCommon.Rogue.RogueAbilityDef ability = rogue.GetAbility(102)!;
        int Arrows() => Roles.Values.Count(role => role.Model.Head!.Find("highlightArrow") is { SceneObject.ActiveSelf: true });

        rogue.SetAbilityTargetPreview(ability, true);
        // The arrow's file is read beside the frames.
        for (int i = 0; i < 400 && Arrows() == 0; i++)
        {
            EngineLoop.Frame(1f / 60);
            Thread.Sleep(5);
        }
        int own = Roles.Values.Count(role => role.Data.Group!.IsMine);
        Assert.Equal(own, Arrows());
        rogue.SetAbilityTargetPreview(ability, false);
        Assert.Equal(0, Arrows());
        rogue.SetAbilityTargetPreview(ability, true);
        Assert.Equal(own, Arrows());

        // Who falls meanwhile doesn't leave his arrow to the next in his view.
        RoleData soldier = Roles.Values.First(role => role.Data is { IsSoldier: true, Group.IsMine: true }).Data;
        _facade.DispatchEvent(MEventType.RemoveRoleFromMap, soldier);
        rogue.SetAbilityTargetPreview(ability, false);
        _facade.DispatchEvent(MEventType.AddRoleToMap, soldier);
        Assert.Equal(0, Arrows());
    }

    /// <summary>The arrow's file is read meanwhile, and the next battle gives the same ids.</summary>
    [Fact]
    public void MarksDontPassToTheNextBattle()
    {
        RogueProxy rogue = _facade.RetrieveProxy<RogueProxy>();
        void EnterAndMark(int units)
        {
            _driver.Enter(BattleDriver.Sample("duel"));
            Draw(30);
            rogue.SetPreviewEnable([.. Roles.Values.Take(units).Select(static role => role.Data)], true);
        }
        EnterAndMark(units: 5);
        _driver.Leave();
        EnterAndMark(units: 1);
        int Arrows() => Roles.Values.Count(static role => role.Model.Head!.Find("highlightArrow") != null);
        Assert.Equal(0, Arrows());
        for (int i = 0; i < 400 && Arrows() == 0; i++)
        {
            EngineLoop.Frame(1f / 60);
            Thread.Sleep(5);
        }
        Assert.Equal(1, Arrows());
    }

    [Fact]
    public void ViewsFollowTheirUnitsAndGoWithTheBattle()
    {
        _driver.Enter(BattleDriver.Sample("duel"));
        Assert.Equal(2, _facade.RetrieveMediator<GroupsMediator>()!.Groups.Count);
        Assert.Equal(64, Roles.Count); // four heroes with fifteen soldiers each

        var before = new Dictionary<uint, Vector3>();
        float longestStep = 0f, farthest = 0f;
        for (int i = 0; i < 600; i++)
        {
            Draw(1);
            foreach ((uint id, Role role) in Roles)
            {
                if (role.Data.IsDead)
                    continue;
                Vector3 position = role.Position with { Y = 0f };
                farthest = float.Max(farthest, (position - role.RealPosition).Length());
                if (before.TryGetValue(id, out Vector3 old))
                    longestStep = float.Max(longestStep, (position - old).Length());
                before[id] = position;
            }
        }
        // Units run about four units a second; the picture is a step or two behind.
        Assert.InRange(longestStep, 0.01f, 0.7f);
        Assert.InRange(farthest, 0.01f, 2.5f);

        Draw(20_000);
        Assert.True(_driver.IsFinished);
        _driver.Leave();
        Assert.Empty(Roles);
        Assert.Equal(0, _scene.Transform.ChildCount);
    }

    /// <summary>His mind stops him without another animation, an obstacle pushes him a little, or something holds him.</summary>
    [Theory]
    [InlineData("stopped")]
    [InlineData("pushed")]
    [InlineData("held")]
    public void WhoGetsNoFartherStands(string how)
    {
        _driver.Enter(BattleDriver.Sample("season"));
        Draw(30);
        CSCommon.Role.RoleProxy units = _facade.RetrieveProxy<CSCommon.Role.RoleProxy>();
        RoleData soldier = _facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().Manager.MyTroop!.Soldiers[0];
        Role role = Roles[soldier.Id];
        role.Attack("attack", null, null, null, 1f);
        units.MoveRole(soldier, soldier.Position + new fix3(2, 0, 0), null);
        Draw(12);
        Assert.True(role.IsWalking);
        units.StopMove(soldier, false);
        units.MoveRole(soldier, soldier.Position + new fix3(2, 0, 0), null);
        Assert.True(role.IsWalking); // sent on at once, he runs on
        fix speed = soldier.Speed;
        if (how == "stopped")
            units.StopMove(soldier, true);
        if (how == "held")
            soldier.Speed = fix.Zero;
        for (int i = 0; i < 60; i++)
        {
            Draw(1);
            if (how == "pushed")
                _facade.DispatchEvent(MEventType.SyncRolePositionAndRotationLerp, soldier);
        }
        Assert.True(role.IsStanding);
        soldier.Speed = speed;
        Draw(12);
        Assert.Equal(how == "held", role.IsWalking);
    }

    [Theory]
    [InlineData(0.3f, true)]
    [InlineData(0.4f, false)]
    public void WhoStopsFartherFromHisUnitWalksThere(float distance, bool isThere)
    {
        _driver.Enter(BattleDriver.Sample("season"));
        Draw(30);
        CSCommon.Role.RoleProxy units = _facade.RetrieveProxy<CSCommon.Role.RoleProxy>();
        RoleData soldier = _facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().Manager.MyTroop!.Soldiers[0];
        Role role = Roles[soldier.Id];
        units.MoveRole(soldier, soldier.Position + new fix3(2, 0, 0), null);
        role.Position += new Vector3(distance, 0f, 0f);
        units.StopMove(soldier, false);
        Assert.Equal(isThere, role.IsStanding);
        Draw(30);
        Assert.True(role.IsStanding);
        Assert.Equal(role.RealPosition, role.Position with { Y = 0f });
    }

    [Fact]
    public void ACorrectionGoesOnWithTheWayThatItInterrupts()
    {
        _driver.Enter(BattleDriver.Sample("season"));
        MotionMediator motion = _facade.RetrieveMediator<MotionMediator>()!;
        var thing = new Thing();
        void Correct(float z) => motion.SaveCurrentAndMove(
            new() { Source = thing, Pattern = Motion.Pattern.Destination, Destination = new(0f, 0f, z) });

        motion.Move(new() { Source = thing, Pattern = Motion.Pattern.Direction }); // to its real place
        Correct(5f);
        Correct(1f);
        Draw(90);
        Assert.Equal(thing.RealPosition, thing.Position);

        Correct(1f);
        motion.ClearCache(thing);
        Draw(90);
        Assert.Equal(new Vector3(0f, 0f, 1f), thing.Position);
        Assert.True(thing.IsStatic);
    }

    /// <summary>A march sends all others on.</summary>
    [Theory]
    [InlineData("stunned")]
    [InlineData("fighting")]
    [InlineData("beast")]
    public void WhoStopsOnTheMarchRunsNoMore(string who)
    {
        Protocol.CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Players[0].Info.Formation[0].Pet = new() { DefId = 5001 };
        _driver.Enter(response);
        Draw(30);
        CSCommon.Troops.Data.TroopData troop = _facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().Manager.MyTroop!;
        CSCommon.Gamepad.GamepadManager input = _facade.RetrieveProxy<CSCommon.Gamepad.GamepadProxy>().Manager;
        (input.JoystickState, input.Radians) = (Protocol.CsJoystickState.Roll, 0f);
        Draw(90);
        RoleData unit = who == "beast" ? troop.Beast! : troop.Soldiers[0];
        CSCommon.Role.RoleProxy units = _facade.RetrieveProxy<CSCommon.Role.RoleProxy>();
        units.MoveRole(unit, unit.Position + new fix3(2, 0, 0), null);
        unit.Speed = 20; // there before the battle's next step
        Role role = Roles[unit.Id];
        role.Position -= new Vector3(1f, 0f, 0f);
        if (who == "stunned")
            _facade.RetrieveProxy<CSCommon.GroupAdapter.Data.GroupAdapterProxy>().Stun(unit, true);
        else
            units.StopMove(unit, false);
        troop.IsAttacking = who == "fighting";
        Assert.True(role.IsWalking); // the last bit
        Draw(5);
        Assert.False(troop.IsStatic);
        Assert.True(role.IsStanding);
    }

    [Fact]
    public void CatchingUpShowsNothingAndEndsInTheSameState()
    {
        string expected = PlaySeason(catchUp: false);
        Assert.Equal(expected, PlaySeason(catchUp: true));
    }

    /// <returns>All units after seventy seconds, and the battle's next random number.</returns>
    private string PlaySeason(bool catchUp)
    {
        LogicFrame player = _facade.LogicFrame;
        _driver.Enter(BattleDriver.Sample("season"));
        Draw(120);
        if (catchUp)
        {
            int before = player.FrameIndex, effects = CountEffects();
            _facade.FakeServer.Pause();
            _facade.FakeServer.Resume(60_000);
            for (int i = 0; player.FrameIndex < before + 540; i++)
            {
                Assert.True(i < 100);
                Draw(1);
            }
            Assert.InRange(CountEffects(), 0, effects + 20); // those of the first and of the last frames
            Assert.False(player.SkipView);
        }
        Limited.While(() => player.FrameIndex < 700, () => Draw(1));
        Assert.Equal(700, player.FrameIndex);
        var state = new System.Text.StringBuilder();
        foreach (Role role in Roles.Values.OrderBy(role => role.Data.Id))
            state.AppendLine($"{role.Data.Id} {role.Data.Position.x.RawValue} {role.Data.Position.z.RawValue} {role.Data.Hp.RawValue}");
        state.Append(player.Random.Next());
        _driver.Leave();
        return state.ToString();
    }

    private int CountEffects()
    {
        string last = "";
        void Hear(LogLevel level, string text) => last = text;
        Log.Written += Hear;
        _facade.RetrieveMediator<ClientOnly.Effect.EffectMediator>()!.DebugEffect();
        Log.Written -= Hear;
        return int.Parse(last.AsSpan(last.LastIndexOf('t') + 1), System.Globalization.CultureInfo.InvariantCulture);
    }

    private sealed class Thing : IMovable
    {
        public Vector3 Position { get; set; }
        public Vector3 RealPosition => new(3f, 0f, 0f);
        public float Rotation { get; set; }
        public bool IsStatic { get; set; }
        public float Speed => 5f;

        public void SmoothSyncRotation()
        {
        }
    }
}
