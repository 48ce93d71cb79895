using System.Numerics;
using ClientOnly.App;
using ClientOnly.BattleCamera;
using ClientOnly.Building;
using ClientOnly.Map;
using ClientOnly.TowerDefence;
using CSCommon.Buff;
using CSCommon.Building;
using CSCommon.Building.Category;

namespace Ombrel.Client.Tests.View;

/// <summary>What one battle leaves to the next: nothing.</summary>
public sealed class BetweenBattlesTests : IDisposable
{
    private readonly ViewGame _game = new();
    private readonly string _folder = Ombrel.Engine.Content.Root;
    private readonly BattleDriver _driver;

    public BetweenBattlesTests()
    {
        Ombrel.Engine.Content.Root = Ombrel.Base.AppPaths.Content;
        _driver = new(_game.Facade);
    }

    public void Dispose()
    {
        Ombrel.Engine.Content.Root = _folder;
        _game.Dispose();
    }

    [Fact]
    public void TheBattlefieldIsEmptyAfterABattleHoweverItWasLeft()
    {
        _driver.Enter(BattleDriver.Sample("tower-defence"));
        _game.Run(2f);
        BuildingSlot slot = Enumerable.Range(0, 200).Select(_game.Facade.RetrieveProxy<BuildingProxy>().GetBuildingSlotBySlotId)
            .First(each => each != null && _game.Get<BuildingMediator>().GetBuildingView(each.Id) != null)!;
        _game.Facade.DispatchEvent(MEventType.AddTowerDieEffect, slot.SlotId);
        Assert.Contains(_game.Scene.Children, child => child.SceneObject.Name == "VX_boom_fire");
        _driver.Leave();
        Assert.Empty(_game.Scene.Children);

        // Before anything that it wants has arrived.
        _driver.Enter(BattleDriver.Sample("duel"));
        _driver.Leave();
        _game.Run(1f);
        Assert.Empty(_game.Scene.Children);
    }

    /// <summary>At whichever step.</summary>
    [Fact]
    public void NothingComesOfABattleThatScriptsLeaveWhileItLoads()
    {
        int step = 0;
        ActingScripts scripts;
        do
        {
            HostLuaBridge.Functions = scripts = new("UpdateLoadingProgress", _driver.Leave, ++step);
            _game.Facade.Work(static driver => driver.Enter(BattleDriver.Sample("season")), _driver);
            for (int i = 0; i < 200 && !scripts.HaveActed; i++)
                _game.Run(0.1f);
            if (scripts.HaveActed)
                Assert.Empty(_game.Scene.Children);
        }
        while (scripts.HaveActed);
        HostLuaBridge.Functions = null;
        Assert.True(step > 5);
        Assert.DoesNotContain(_game.Complaints, text => text.StartsWith("Error"));
    }

    [Fact]
    public void WhatAViewFailsWithCountsAsLoaded()
    {
        _driver.Enter(BattleDriver.Sample("season"));
        _game.Run(2f);
        var scripts = new ActingScripts("UpdateLoadingProgress", static () => { });
        HostLuaBridge.Functions = scripts;
        _game.Get<MapMediator>().PreloadAssets("Assets/Res/UI/Battle/Bar.prefab", static _ => throw new InvalidDataException("a part is missing"));
        _game.Run(1f);
        HostLuaBridge.Functions = null;
        Assert.True(scripts.HaveActed);
    }

    [Fact]
    public void EachBattleIsSeenInItsOwnSizeAndWhole()
    {
        Camera camera = _game.Get<CameraMediator>().MainCamera!;
        int seen = camera.CullingMask;
        foreach ((string sample, float size) in new[] { ("arena", 12f), ("rift", 13f), ("clan-guardian", 16f), ("black-hole", 9f), ("bounty", 11f) })
        {
            _driver.Enter(BattleDriver.Sample(sample));
            _game.Run(0.1f);
            Assert.Equal((sample, size, seen), (sample, camera.OrthographicSize, camera.CullingMask));
            _game.Facade.DispatchEvent(MEventType.ChangeCameraCullingMask, true);
            Assert.NotEqual(seen, camera.CullingMask);
            _driver.Leave();
        }
    }

    [Fact]
    public void TheCameraFollowsTheTroopsSizeAlsoAfterABattleLeftInAFight()
    {
        _driver.Enter(BattleDriver.Sample("season"));
        _game.Facade.DispatchEvent(MEventType.ObservedTroopEnterFight, _game.Facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().Manager.MyTroop);
        _driver.Leave();
        _driver.Enter(BattleDriver.Sample("season"));
        _game.Run(0.1f);
        Camera camera = _game.Get<CameraMediator>().MainCamera!;
        float size = camera.OrthographicSize;
        _game.Get<ClientOnly.Groups.GroupsMediator>().AddCameraSizeByObserved(3f);
        _game.Run(3f);
        Assert.True(camera.OrthographicSize > size + 2f);
    }

    [Fact]
    public void WhoComesBackToABattleSeesItAsLargeAsItWasAtOnce()
    {
        _driver.Enter(BattleDriver.Sample("season"));
        _game.Run(0.1f);
        Camera camera = _game.Get<CameraMediator>().MainCamera!;
        float size = camera.OrthographicSize;
        _game.Get<ClientOnly.Groups.GroupsMediator>().AddCameraSizeByObserved(3f);
        _game.Facade.LogicFrame.PlayUnseen([new()]);
        Assert.Equal(size + 3f, camera.OrthographicSize);
    }

    [Fact]
    public void InTowerDefenceTheTroopsMarkIsBelowItsHeroWhereverHeHasGone()
    {
        _driver.Enter(BattleDriver.Sample("tower-defence"));
        _game.Run(1f);
        _game.Facade.RetrieveProxy<CSCommon.Gamepad.GamepadProxy>().Manager.JoystickState = Protocol.CsJoystickState.Roll;
        _driver.Play(20);
        _game.Run(0.1f);
        ClientOnly.Groups.GroupView own = _game.Get<ClientOnly.Groups.GroupsMediator>().ObservedGroup!;
        Assert.True(Vector3.Distance(own.RealPosition, own.MainLeader!.Position) > 2f);
        Assert.Equal(own.MainLeader.Position, own.Position);
    }

    [Fact]
    public void ASquadIsHeardAsLongAsItMarches()
    {
        _driver.Enter(BattleDriver.Sample("commander-seal"));
        _game.Run(0.3f);
        _driver.Play(10);
        Assert.True(IsMarchHeard());
        _driver.Play(600);
        Assert.True(_driver.IsFinished);
        _driver.Play(1);
        _game.Run(0.1f);
        Assert.False(IsMarchHeard());

        static bool IsMarchHeard() => SceneObject.Find("/AudioLib")!.GetComponentsInChildren<AudioSource>().Exists(source => source is { IsPlaying: true, Loop: true });
    }

    [Fact]
    public void UnitsHaveBodiesAtOnceWhereverTheLastBattleWasSeen()
    {
        _game.Get<CameraMediator>().MainCameraRoot.Transform.LocalPosition = new(500f, 0f, 500f);
        _driver.Enter(BattleDriver.Sample("simulation"));
        _game.Run(0.3f);
        Dictionary<uint, Role> units = _game.Get<RoleMediator>().RoleDic;
        Assert.NotEmpty(units);
        Assert.All(units.Values, unit => Assert.NotNull(unit.Model.Body));
    }

    [Fact]
    public void TheNextRoundsHeroIsNeitherTurnedNorGrownByWhatTheLastOneHad()
    {
        _driver.Enter(BattleDriver.Sample("championship"));
        _game.Run(0.3f);
        Role view = _game.Get<RoleMediator>().RoleDic.Values.First(unit => unit.Data.IsHero);
        RoleData hero = view.Data;
        var spin = new MEventType.BuffTransformParamClass { Role = hero, IsAdd = true, RotationSpeed = 90 };
        BuffProxy buffs = _game.Facade.RetrieveProxy<CSCommon.Buff.BuffProxy>();
        buffs.AddBuff(hero, hero, 1026, 1);
        _game.Facade.DispatchEvent(MEventType.ChangeBuffTransform, spin);
        _game.Run(0.5f);
        Assert.Equal(1.3f, view.Model.Body!.LocalScale.Z, 0.01f);
        Assert.NotEqual(0f, view.Transform.LocalEulerAngles.Y);

        // Who is taken away alive keeps his buffs until his view has gone.
        _game.Facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().RemoveAllAliveTroops();
        buffs.RemoveBuff(hero.Id);
        spin.IsAdd = false;
        _game.Facade.DispatchEvent(MEventType.ChangeBuffTransform, spin);
        _game.Facade.DispatchEvent(MEventType.AddRoleToMap, hero);
        Assert.Same(view, _game.Get<RoleMediator>().GetRole(hero.Id));
        Assert.Equal((1f, 0f), (view.Model.Body.LocalScale.Z, view.Transform.LocalEulerAngles.Y));
    }

    [Fact]
    public void AnUpgradedTowerShowsIt()
    {
        _driver.Enter(BattleDriver.Sample("tower-defence"));
        _driver.Play(2);
        _game.Run(2f);
        RoleData tower = _game.Facade.RetrieveProxy<BuildingProxy>().GetSlotOccupyRole(2)!;
        Transform view = _game.Get<RoleMediator>().GetRole(tower.Id)!.Transform;
        _game.Get<CameraMediator>().MainCameraRoot.Transform.Position = view.Position;
        _game.Facade.DispatchEvent(MEventType.ShowBuildUpgradeEffect, tower.Id);
        _game.Run(0.2f);
        Assert.Contains(view.SceneObject.GetComponentsInChildren<Renderer>(), part => part.Transform.Parent?.SceneObject.Name == "Pillar");
    }

    [Fact]
    public void ARangeIsDrawnAsFarAsTheHeroInTheViewReaches()
    {
        _driver.Enter(BattleDriver.Sample("tower-defence"));
        _game.Run(2f);
        TowerDefenceMediator marks = _game.Get<ClientOnly.TowerDefence.TowerDefenceMediator>();
        Role view = _game.Get<RoleMediator>().RoleDic.Values.First(unit => unit.Data is { IsHero: true, AttackData: not null });
        fix reach = view.Data.AttackData!.Distance;
        marks.SetAttackRange(view, false);
        view.Data.Attribute.SkillRange += 1;
        _game.Facade.DispatchEvent(MEventType.UpdateSkillRange, view.Data);
        _game.Facade.DispatchEvent(MEventType.RemoveRoleFromMap, view.Data);
        view.Data.Attribute.SkillRange -= 1;
        _game.Facade.DispatchEvent(MEventType.AddRoleToMap, view.Data);
        marks.SetAttackRange(view, false);
        Assert.Equal(2f * (float)reach, view.AttackRangeGo!.Transform.LocalScale.X);
    }
}
