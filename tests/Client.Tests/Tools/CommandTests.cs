using ClientOnly.Tools;
using CSCommon.Scripting;

[assembly: CheatTipsAssembly(typeof(Ombrel.Client.Tests.Tools.CommandTests.Commands))]

namespace Ombrel.Client.Tests.Tools;

/// <summary>What developers can do from their panel.</summary>
public sealed class CommandTests : IDisposable
{
    private static readonly List<string> Heard = [];

    public CommandTests()
    {
        SceneManager.Reset();
        Clock.Reset();
        Heard.Clear();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        Clock.Reset();
        HostToLua.Instance = null;
    }

    [Theory]
    [InlineData("3", "Right", "0.5", "3 Right 0.5")]
    [InlineData("3", "1", "fast", "3 Left 1.5")]
    [InlineData("many", "Right", "0.5", null)]
    public void TextsThatDontFitGiveWayToTheDefault(string steps, string side, string speed, string? expected)
    {
        CheatAction walk = new CheatActionLoader().LoadActions("Test")[0];
        if (expected == null)
            Assert.Throws<FormatException>(() => walk.Perform(steps, side, speed));
        else
            walk.Perform(steps, side, speed);
        Assert.Equal(expected, Heard.SingleOrDefault());
    }

    [Fact]
    public void EachCommandIsListedOnceUnderItsName()
    {
        var loader = new CheatActionLoader();
        Assert.Empty(loader.LoadActions("unknown"));
        Assert.Equal(["Walk", "Sit down"], loader.LoadActions("Test").Select(command => command.Name));
        Assert.Equal(["ShowOverlay", "ShowColliders", "WritePanelScript"], loader.LoadActions("").Select(command => command.Name));
        Assert.Equal(
            [
                "AddRogueAbility", "PassiveImpact", "显示隐藏GM", "解除引导锁定", "打印领主属性", "主城无敌", "关闭移动预测", "开启移动预测",
                "AddBuff", "PreviewAll", "PlayRogueLvUpEffect", "AddSkill",
            ],
            loader.LoadActions(RogueGmCommands.Category).Select(command => command.Name));
    }

    [Fact]
    public void APressRunsTheCommandAndSaysSoForASecond()
    {
        HostToLua.Instance = new Scripts();
        SceneObject canvas = Ombrel.Engine.Content.Load<ObjectTemplate>("Assets/Res/UI/GM/CheatCanvas.prefab")!.Instantiate();
        Frames(1);
        Press(canvas, "Tabs/GM");
        Transform item = canvas.Transform.Find("GMPanel/View/List")!.Child(0);
        InputField name = item.Find("Fields")!.Child(0).SceneObject.GetComponent<InputField>()!;
        Assert.Equal("name(String)", ((Label)name.PlaceholderGraphic!).Text);
        name.Text = "map";
        Press(item.SceneObject, "Run");
        Assert.Equal(["map"], Heard);
        Label caption = item.Find("Run")!.SceneObject.GetComponentInChildren<Label>()!;
        Assert.Equal("成功", caption.Text);
        Frames(11);
        Assert.Equal("Run", caption.Text);

        name.Text = "nothing";
        Press(item.SceneObject, "Run");
        Assert.Equal("Run", caption.Text); // it failed
    }

    [Fact]
    public void AFieldForAChoiceOffersItsNames()
    {
        SceneObject canvas = Ombrel.Engine.Content.Load<ObjectTemplate>("Assets/Res/UI/GM/CheatCanvas.prefab")!.Instantiate();
        SceneObject item = canvas.Transform.Find("Input")!.SceneObject.Clone(canvas.Transform);
        item.GetComponent<CheatItemBase>()!.SetData(new CheatActionLoader().LoadActions("Test")[0]);
        item.SetActive(true);
        Frames(1);
        List<InputField> fields = item.Transform.Find("Fields")!.SceneObject.GetComponentsInChildren<InputField>();
        Assert.Equal(["", "Left", "1.5"], fields.Select(field => field.Text));
        Assert.Equal([false, true, false], fields.Select(field => field.Transform.Find("Dropdown")!.SceneObject.ActiveSelf));
        Press(fields[1].SceneObject, "Dropdown");
        Assert.Equal("Right", fields[1].Text);
    }

    [Fact]
    public void TheHeroLearnsAbilitiesUpToTheFirstBadNumber()
    {
        MiscConfig.Load();
        Properties.ReadDefinitions();
        using var game = new Ombrel.Kernal.GameFacade();
        RogueGmCommands.AddSkill(1); // without a battle there is no hero
        var battle = new BattleDriver(game);
        battle.Enter(BattleDriver.Sample("tower-defence"));
        var hero = (HeroData)RogueGmCommands.PlayerRole!;
        Assert.Throws<FormatException>(() => RogueGmCommands.AddRogueAbility("103, 102 x 101"));
        Assert.Equal([103, 102], hero.RogueAbilityContainer.RogueAbilities.Select(ability => ability.Def.Id));

        battle.Play(10); // the city is built
        RogueGmCommands.StrengthenMainCity();
        RoleData city = game.RetrieveProxy<StageProxy>().TowerDefenceProxy!.MainCity!.MainLeader!;
        Assert.Equal((999999, 999999), (city.HpForLua, city.MaxHpForLua));
    }

    private static void Press(SceneObject parent, string path)
    {
        parent.Transform.Find(path)!.SceneObject.GetComponent<Button>()!.Clicked!();
        Frames(1);
    }

    private static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(0.1f);
    }

    public static class Commands
    {
        public enum Side
        {
            Left,
            Right,
        }

        [CheatTip(Category = "Test")]
        public static void Walk(int steps, [SelectItem(typeof(Side))] Side side = Side.Left, float speed = 1.5f) =>
            Heard.Add(FormattableString.Invariant($"{steps} {side} {speed}"));

        [CheatTip(Category = "Test", Name = "Sit down")]
        public static void Sit() { }
    }

    private sealed class Scripts : IHostToLua
    {
        public void OnCreate() { }

        public void ShowOverlay(string name) => Heard.Add(name == "nothing" ? throw new InvalidOperationException(name) : name);

        public void UpdateMaxAngle(string name) { }

        public void IsOpenPvpShop(int monsterGroupId, bool isOpen) { }
    }
}
