using ClientOnly.Arena;
using ClientOnly.BlackHole;
using ClientOnly.Box;
using ClientOnly.Bullet;
using ClientOnly.CommanderSealDungeon;
using ClientOnly.Fight;
using ClientOnly.GameState;
using ClientOnly.GuildLeague;
using ClientOnly.Movement;
using ClientOnly.MysteryLand;
using ClientOnly.Prop;
using ClientOnly.Recruit;
using ClientOnly.Reward;
using ClientOnly.SafeArea;
using ClientOnly.SandTable;
using ClientOnly.ShortcutKey;
using ClientOnly.Skill;
using ClientOnly.SoldierSpawner;
using ClientOnly.TowerDefence;
using ClientOnly.UltraRapidFire;
using Ombrel.Kernal;

namespace ClientOnly.View;

/// <summary>Makes the view modules and tells each below which nodes of the scene its views stand.</summary>
public static class MediatorManager
{
    private const string Root = "/UIFramework/UI/Root";

    /// <summary>In the order in which they are registered and started. The scene must stand already.</summary>
    public static IReadOnlyList<Mediator> Create(GameFacade facade)
    {
        Transform scene = Node("/Scene");
        Transform screenEffect = Node(Root + "/ScreenEffect");
        Transform hud = Node(Root + "/HUD");
        Transform uiBottom = Node(Root + "/Bottom");
        Transform uiMiddle = Node(Root + "/Middle");
        return
        [
            new SoldierSpawnerMediator(facade, [scene]),
            new SafeAreaMediator(facade, [scene]),
            new RoleMediator(facade, [scene, hud]),
            new EffectMediator(facade, [scene, screenEffect]),
            new MapMediator(facade, [scene, screenEffect]),
            new GamepadMediator(facade, [uiBottom]),
            new FightMediator(facade),
            new GroupsMediator(facade, [scene, hud]),
            new ArenaMediator(facade, [scene, hud]),
            new CameraMediator(facade, [scene]),
            new HUDMediator(facade, [hud, scene]),
            new GameStateMediator(facade, [uiMiddle]),
            new BulletMediator(facade, [scene]),
            new BuildingMediator(facade, [scene]),
            new RecruitMediator(facade, [scene]),
            new SoundMediator(facade),
            new BlackHoleMediator(facade, [scene]),
            new BoxMediator(facade, [scene]),
            new PropMediator(facade, [scene]),
            new CommanderSealDungeonMediator(facade, [scene]),
            new UltraRapidFireMediator(facade, [scene]),
            new RewardMediator(facade, [scene]),
            new MysteryLandMediator(facade, [scene]),
            new MotionMediator(facade),
            new ShortcutKeyMediator(facade),
            new GuildLeagueMediator(facade, [scene]),
            new TowerDefenceMediator(facade, [scene]),
            new SkillMediator(facade, [scene]),
            new PerformanceMediator(facade, [scene]),
            new SandTableMediator(facade, [scene]),
        ];
    }

    private static Transform Node(string path) =>
        SceneObject.Find(path)?.Transform ?? throw new InvalidOperationException("The scene has no node " + path);
}
