using System.Numerics;
using ClientOnly.Groups;
using CSCommon.GroupAdapter.Data;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>The player steers the own troop with the stick or the keys.</summary>
public sealed class GamepadTests : ProgramTest
{
    private readonly GameFacade _facade;

    public GamepadTests()
    {
        StartWith("season");
        Frames(200);
        _facade = (GameFacade)HostLuaBridge.Facade!;
        // How long the start takes differs: the tests begin right after a logic frame of the running battle.
        for (int i = 0, frame = 0; i < 1000 && (frame < 5 || frame == _facade.LogicFrame.FrameIndex); i++)
        {
            frame = _facade.LogicFrame.FrameIndex;
            Frames(1);
        }
    }

    public override void Dispose()
    {
        Platform.Input.FeedButton(0, false);
        Frames(1);
        base.Dispose();
    }

    private GroupView Own => _facade.RetrieveMediator<GroupsMediator>()!.ObservedGroup!;

    private Role Leader => Own.MainLeader!;

    [Fact]
    public void KeysMoveTheTroopAndItsPictureAtOnce()
    {
        Vector3 start = Own.RealPosition, seen = Leader.Position;
        Platform.Input.FeedKey(Key.S, true);
        Frames(3);
        Assert.Equal(start, Own.RealPosition); // no frame has brought the input back yet
        Assert.True(Leader.Position.Z < seen.Z);

        Frames(60);
        Platform.Input.FeedKey(Key.Left, true);
        Frames(30);
        Vector3 way = Own.RealPosition - start;
        Assert.True(way.X < -1f && way.Z < -4f, $"went {way}");

        Platform.Input.FeedKey(Key.S, false);
        Platform.Input.FeedKey(Key.Left, false);
        Frames(30);
        Assert.False(Own.Data.IsJoystickRoll);
        Frames(90); // it takes its place in the turned formation
        Assert.True(Vector2.Distance(Flat(Leader.Position), Flat(Leader.RealPosition)) < 1f);
    }

    [Fact]
    public void HeroesStayWithTheirTroopAtTheEdgeOfTheMap()
    {
        Platform.Input.FeedKey(Key.A, true);
        float x;
        do
        {
            x = Own.RealPosition.X;
            Frames(60);
        }
        while (Own.RealPosition.X != x);
        Assert.NotEmpty(Own.Data.Leaders);
        RoleMediator roles = _facade.RetrieveMediator<RoleMediator>()!;
        Assert.All(Own.Data.Leaders, hero => Assert.True(
            Vector2.Distance(Flat(roles.GetRole(hero.Id)!.Position), Flat(hero.Position.ToFloatVec())) < 0.5f));
        Platform.Input.FeedKey(Key.A, false);
    }

    [Fact]
    public void AStunnedHeroDoesntFollowTheStick()
    {
        Platform.Input.FeedKey(Key.S, true);
        Frames(30);
        RoleData hero = Own.Data.Leaders.First(leader => leader != Own.Data.MainLeader);
        _facade.RetrieveProxy<GroupAdapterProxy>().Stun(hero, true);
        Frames(30);
        Assert.False(Own.Data.IsStatic);
        Role role = _facade.RetrieveMediator<RoleMediator>()!.GetRole(hero.Id)!;
        Assert.Equal(Flat(hero.Position.ToFloatVec()), Flat(role.Position));
        Assert.True(role.IsStanding);
        Platform.Input.FeedKey(Key.S, false);
    }

    [Fact]
    public void StickAppearsUnderTheFingerAndFollowsIt()
    {
        SceneObject stick = SceneObject.Find("/UIFramework/UI/Root/Bottom/Joystick")!;
        Assert.False(stick.ActiveSelf);
        Vector3 start = Own.RealPosition;

        Drag(new(270, 500), new(270, 400));
        Assert.True(stick.ActiveSelf);
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Assert.True(Vector2.Distance(new(270, 500), RectGeometry.WorldToScreen(camera, stick.Transform.Position)) < 1f);
        Assert.Equal(-stick.RectTransform!.Rect.Width / 2f, stick.Transform.Find("Handle")!.LocalPosition.Y, 0.1f);
        Frames(60); // the finger rests, the troop goes on
        Vector3 way = Own.RealPosition - start;
        Assert.True(way.Z < -1f && MathF.Abs(way.X) < 0.1f, $"went {way}");

        Platform.Input.FeedButton(0, false);
        Frames(20);
        Assert.False(stick.ActiveSelf);
        Assert.False(Own.Data.IsJoystickRoll);

        // A press on a skill is none on the field.
        Transform button = SceneObject.Find("/UIFramework/UI/Root/Bottom/BattleBar")!.Transform.Child(1).Find("Face/Sign")!;
        Vector2 place = RectGeometry.WorldToScreen(camera, button.Position);
        Drag(place, place + new Vector2(0, 200));
        Frames(20);
        Assert.False(stick.ActiveSelf);
        Assert.False(Own.Data.IsJoystickRoll);

        // Nor does it become one when the keys are let go.
        Platform.Input.FeedKey(Key.S, true);
        Frames(20);
        Platform.Input.FeedKey(Key.S, false);
        Frames(20);
        Assert.False(Own.Data.IsJoystickRoll);

        // It goes with the finger, also while the battle is halted.
        Platform.Input.FeedButton(0, false);
        Frames(1);
        Drag(new(270, 500), new(270, 400));
        Assert.True(stick.ActiveSelf);
        _facade.Pause = true;
        Platform.Input.FeedButton(0, false);
        Frames(2);
        Assert.False(stick.ActiveSelf);
        _facade.Pause = false;
        Frames(20);
        Assert.False(Own.Data.IsJoystickRoll);

        // The end of the battle takes it out of the player's hand.
        Drag(new(270, 500), new(270, 400));
        Assert.True(stick.ActiveSelf);
        _facade.DispatchEvent(MEventType.GameOver);
        Assert.False(stick.ActiveSelf);
    }

    private static void Drag(Vector2 from, Vector2 to)
    {
        Platform.Input.FeedMouse(from);
        Frames(1);
        Platform.Input.FeedButton(0, true);
        Frames(2);
        Platform.Input.FeedMouse(to);
        Frames(2);
    }

    private static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
