using CSCommon.Skill.Data;
using MVC.Event;

namespace Ombrel.Client.Tests.View;

public sealed class BattleBarTests : ProgramTest
{
    private const string Bar = "/UIFramework/UI/Root/Bottom/BattleBar";

    private readonly List<int> _used = [];

    [Fact]
    public void KeysAndButtonsUseTheSkillsOfTheirSlots()
    {
        StartWith("season");
        SceneObject? bar = null;
        FramesUntil(() => (bar = SceneObject.Find(Bar)) != null && Shown(bar) > 0);
        Assert.Equal(4, Shown(bar!));
        HostLuaBridge.Facade!.AddEventListener(MEventType.OnUseSkill, Hear, 0);

        Platform.Input.FeedKey(Key.D1, true);
        Frames(1);
        Platform.Input.FeedKey(Key.D1, false);
        Frames(12);
        Assert.Equal([1], _used);
        Transform first = bar!.Transform.Child(1);
        Assert.Equal("15", TransformUtils.GetComponent<Label>(first, "Face/Seconds")!.Text);

        Transform sign = bar.Transform.Child(2).Find("Face/Sign")!;
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(camera, sign.Position));
        Platform.Input.FeedButton(0, true);
        Frames(2);
        Platform.Input.FeedButton(0, false);
        Frames(12);
        Assert.Equal([1, 10], _used);

        // A duel plays itself.
        new BattleDriver(HostLuaBridge.Facade).Enter(BattleDriver.Sample("duel"));
        Frames(10);
        Assert.Equal(0, Shown(bar));
    }

    private void Hear(MEventArgs args) => _used.Add(args.GetData<SkillData>().SlotIndex);

    private static int Shown(SceneObject bar)
    {
        int count = 0;
        for (int i = 0; i < bar.Transform.ChildCount; i++)
            count += bar.Transform.Child(i).SceneObject.ActiveSelf ? 1 : 0;
        return count;
    }
}
