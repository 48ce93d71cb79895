using System.Globalization;
using System.Text;
using CSCommon.Buff;
using CSCommon.Buff.Data;
using CSCommon.PassiveImpact;

namespace ClientOnly.Tools;

/// <summary>Try out what heroes learn during a run. The commands act on the local battle at once, not through its frames.</summary>
public static class RogueGmCommands
{
    public const string Category = "Rogue";

    private const int ManyHitPoints = 999999;

    public static RogueProxy RogueProxy => Get<RogueProxy>();

    /// <summary>The hero that leads the player's troop, if there is one.</summary>
    public static RoleData? PlayerRole => MyTroop?.MainLeader;

    private static TroopData? MyTroop => Get<TroopsProxy>().Manager.MyTroop;

    /// <summary>In tower defence only; elsewhere the battle knows no one who could learn.</summary>
    [CheatTip(Category = Category)]
    public static void AddRogueAbility(string id, bool addToOwner = true, int daysLearnt = 0)
    {
        foreach (int ability in ReadIds(id))
            RogueProxy.AddAbility(ability, daysLearnt, addToOwner, null);
    }

    [CheatTip(Category = Category)]
    public static void PassiveImpact(string id)
    {
        if (PlayerRole is not { } hero)
            return;
        PassiveImpactProxy proxy = Get<PassiveImpactProxy>();
        foreach (int impactId in ReadIds(id))
        {
            if (proxy.Manager.GetPassiveImpactConfig(impactId) is not { } impact)
                continue;
            impact.Owner = hero;
            proxy.DoImpact(hero.Group, hero, hero, null, null, impact);
        }
    }

    /// <summary>The battle's controls and the log, for pictures without them.</summary>
    [CheatTip(Category = Category, Name = "显示隐藏GM")]
    public static void SwitchFightGmState()
    {
        GameGlobalSetting.FightGmState = !GameGlobalSetting.FightGmState;
        HostLuaBridge.UpdateFightGmState();
        LogConsole.SetVisible(GameGlobalSetting.FightGmState);
    }

    /// <summary>Buttons that a tutorial has closed can be pressed again.</summary>
    [CheatTip(Category = Category, Name = "解除引导锁定")]
    public static void OpenAllEventTriggers() => UIFramework.AssetBridge?.SetOpenAllEventTrigger(true, 0f);

    [CheatTip(Category = Category, Name = "打印领主属性")]
    public static void PrintAttributes()
    {
        if (PlayerRole is not { } hero)
            return;
        var text = new StringBuilder("领主属性：\n");
        foreach ((Properties.Property key, fix value) in hero.Attribute)
            text.Append(CultureInfo.InvariantCulture, $"{key}:{fix.FloorToInt(value)}\n");
        Log.Info(text.ToString());
    }

    [CheatTip(Category = Category, Name = "主城无敌")]
    public static void StrengthenMainCity()
    {
        if (Get<StageProxy>() is not { IsTowerDefence: true, TowerDefenceProxy.MainCity.MainLeader: { } city })
            return;
        city.MaxHp = ManyHitPoints;
        city.Hp = city.MaxHp;
    }

    [CheatTip(Category = Category, Name = "关闭移动预测")]
    public static void DisablePreMove() => HostLuaBridge.Facade!.Presentation.EnablePreMove(false);

    [CheatTip(Category = Category, Name = "开启移动预测")]
    public static void EnablePreMove() => HostLuaBridge.Facade!.Presentation.EnablePreMove(true);

    [CheatTip(Category = Category)]
    public static void AddBuff(int id, int lv = 1) =>
        Get<BuffProxy>().AddBuff(PlayerRole, PlayerRole, BuffData.TargetEnum.AllHero, id, lv, 0);

    /// <summary>Arrows over all the player's units: 1 shows them, anything else takes them away.</summary>
    [CheatTip(Category = Category)]
    public static void PreviewAll(int i) => AssetsFactory.Instance.LoadAssetAsync(TargetMarks.ArrowPath, arrow =>
    {
        if (arrow == null)
            return;
        RogueProxy.SetPreviewEnable(GetPlayerRoles(), i == 1);
        AssetsFactory.Instance.UnloadAsset(TargetMarks.ArrowPath);
    });

    [CheatTip(Category = Category)]
    public static void PlayRogueLvUpEffect()
    {
        foreach (RoleData role in GetPlayerRoles())
            Get<EffectProxy>().AddEffect(role, RogueAbility.LevelUpEffect);
    }

    [CheatTip(Category = Category)]
    public static void AddSkill(int skillActiveDefId)
    {
        if (PlayerRole is { } hero)
            Get<SkillProxy>().AddRogueSkillActive(hero, skillActiveDefId);
    }

    private static List<RoleData> GetPlayerRoles() =>
        MyTroop is { } troop ? Get<BuildingProxy>().GetAllRolesByPlayerUin(troop.OwnerUin) : [];

    /// <summary>One after the other, so that those before a bad one are still handled.</summary>
    private static IEnumerable<int> ReadIds(string text) =>
        text.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries).Select(static id => int.Parse(id, CultureInfo.InvariantCulture));

    private static T Get<T>() where T : Proxy => HostLuaBridge.Facade!.RetrieveProxy<T>();
}
