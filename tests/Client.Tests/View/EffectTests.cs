using System.Numerics;
using ClientOnly.Effect;
using ClientOnly.Effect.View;
using ClientOnly.Sound;
using CSCommon.Map;
using CSCommon.Role;

namespace Ombrel.Client.Tests.View;

public sealed class EffectTests : IDisposable
{
    // Half a picture of 9 by 16: 2.8125 to each side, 5 up and down.
    private const float HalfWidth = 2.8125f, HalfHeight = 5f;

    private const string Effects = """
        1|Hit|2|0||1|0|0|1|0|0,0,1|0|0|0|0|0
        2|Hit|1|0||1|0|0|0|1||0|0|0|1|0
        3|Hit|1|0|0.5|-1|0.5|1|3|0||0|0|0|0|0
        4|Warning|1|0||-1|0|0|0|1||0|0|0|1|0
        5|Hit|1|0||2|0|1|4|0||0|0|0|0|0
        1180|Hit|1|0||1|0|0|0|0||0|0|0|1|0
        """;

    private readonly ViewGame _game = new(("Effect", Effects));
    private readonly EffectMediator _effects;

    public EffectTests()
    {
        _effects = _game.Get<EffectMediator>();
        _game.Add("Effect/Hit.prefab", """{ "name": "Hit", "components": [ { "type": "SpriteRenderer" } ] }""");
        _game.Add("Effect/Warning.prefab", """{ "name": "Warning", "components": [ { "type": "Animator", "clips": ["Assets/Res/Effect/state.anim"] } ] }""");
        _game.Add("Effect/state.anim", """{ "length": 1 }""");
    }

    public void Dispose() => _game.Dispose();

    private Owner MakeOwner(Vector3 position = default) => new(_game.Scene) { Place = position };

    [Fact]
    public void EffectShowsAtItsOwnerAndServesTheNext()
    {
        int aliveBefore = EffectView.AliveCount;
        Owner first = MakeOwner(), second = MakeOwner();
        EffectView view = _effects.AddEffect(first, 1)!;
        _game.Run(0.2f);
        Assert.Same(first.Foot, view.Transform!.Parent);
        Assert.Equal(new Vector3(0, 0, 1), view.Transform.LocalPosition);
        Assert.Equal(new Vector3(2), view.LoadedEffect!.Transform.LocalScale);
        Assert.True(view.LoadedEffect.ActiveInHierarchy);

        _game.Run(1f);
        Assert.False(view.IsUsing);
        Assert.False(view.LoadedEffect.ActiveInHierarchy);
        Assert.Same(view, _effects.AddEffect(second, 1));
        Assert.Same(second.Foot, view.Transform.Parent);
        Assert.NotSame(view, _effects.AddEffect(first, 1));

        // Without overlay an owner carries one of a kind.
        _effects.AddEffect(second, 1);
        Assert.Single(second.Foot.Children, child => child.SceneObject.ActiveSelf);
        Assert.NotSame(_effects.AddEffect(second, 2), _effects.AddEffect(second, 2));

        _game.Facade.DispatchEvent(MEventType.ExitScene);
        Assert.Equal(aliveBefore, EffectView.AliveCount);
        Assert.Null(view.Transform);
        Assert.Empty(second.Foot.Children);
    }

    [Theory]
    [InlineData(HalfWidth * 3 + 2 - 0.01f, 0f, false, true)] // a second's effect begins up to two half pictures away
    [InlineData(HalfWidth * 3 + 2 + 0.1f, 0f, false, false)]
    [InlineData(0f, -HalfHeight * 3 - 1.9f, false, true)]
    [InlineData(0f, -HalfHeight * 3 - 2.1f, false, false)]
    [InlineData(100f, 0f, true, true)]
    public void OnlyWhatMayBeSeenIsMade(float x, float z, bool isObserved, bool isShown)
    {
        Owner owner = MakeOwner(new(x, 0f, z));
        owner.IsObserved = isObserved;
        Assert.Equal(isShown, _effects.AddEffect(owner, 1) != null);
        Assert.NotNull(_effects.AddEffect(owner, 3)); // what stays may come into view
        Assert.Equal(isShown, _effects.AddEffect(MakeOwner(), 2, new(x, 0f, z)) != null || isObserved);
    }

    [Fact]
    public void EffectsOfTheGroundStandWhereTheAttackFell()
    {
        Owner owner = MakeOwner(new(1f, 2f, 3f));
        Transform place = _effects.AddEffect(owner, 2, new(4f, 9f, 6f))!.Transform!;
        Assert.Same(_game.Scene, place.Parent);
        Assert.Equal(new Vector3(4f, 2.5f + 1.5f, 6f), place.LocalPosition); // what stands lower on the screen is drawn higher

        owner.Rotation = 180f;
        Transform mirrored = _effects.AddEffect(owner, 3)!.Transform!;
        Assert.Equal(new Vector3(-1f, 1f, 1f), mirrored.LocalScale);
        Assert.Equal(new Vector3(1f, 3.5f, 3f), mirrored.LocalPosition);
        owner.Rotation = 270f;
        Assert.Equal(1f, _effects.AddEffect(owner, 3)!.Transform!.LocalScale.X);
        Assert.Equal(90f, Transform.ToEuler(_effects.AddEffect(owner, 5)!.Transform!.LocalRotation).Z % 360f, 0.01f);
    }

    [Fact]
    public void EffectsWaitAndFade()
    {
        Owner owner = MakeOwner();
        EffectView view = _effects.AddEffect(owner, 3)!;
        _game.Run(0.4f);
        Assert.False(view.Transform!.SceneObject.ActiveSelf);
        _game.Run(0.35f);
        SpriteRenderer sprite = view.LoadedEffect!.GetComponent<SpriteRenderer>()!;
        Assert.InRange(sprite.Alpha, 0.3f, 0.7f);
        _game.Run(5f);
        Assert.True(view.IsUsing);

        view = _effects.AddEffect(owner, 5)!;
        _game.Run(2.5f);
        Assert.InRange(view.LoadedEffect!.GetComponent<SpriteRenderer>()!.Alpha, 0.3f, 0.7f);
        _game.Run(0.6f);
        Assert.False(view.IsUsing);
    }

    [Fact]
    public void DeathIsSeenAfterItsUnitHasGone()
    {
        Owner owner = MakeOwner();
        EffectView death = _effects.AddEffect(owner, 1180)!, hit = _effects.AddEffect(owner, 1)!;
        _effects.RemoveEffect(owner, destroy: false);
        owner.Transform.SceneObject.DestroyNow();
        _game.Run(0.1f);
        Assert.True(death.IsUsing);
        Assert.False(hit.IsUsing);
        Assert.NotNull(hit.Transform); // it left the node before that went
        Assert.Null(_effects.AddEffect(owner, 1));
    }

    [Fact]
    public void APlayIsOverWhenItsViewServesAnother()
    {
        EffectView view = _effects.AddEffect(MakeOwner(), 3)!;
        var play = new EffectPlay(view);
        Assert.Same(view, play.View);
        _effects.RemoveEffect(view);
        Assert.Same(view, _effects.AddEffect(MakeOwner(), 3));
        Assert.Null(play.View);
    }

    [Fact]
    public void LightningEndsWithItsEffectAndNeverWithTheNextOne()
    {
        Owner caster = MakeOwner(), target = MakeOwner();
        LightingEffect bolt = _effects.AddLightingEffect(caster, target, 2)!;
        EffectView view = bolt.Ev!;
        _game.Run(1f);
        MVC.Scheduler.Scheduler.NeverPause.Update(0.1f);
        Assert.False(view.IsUsing);
        Assert.Same(view, _effects.AddEffect(target, 2));
        _game.Run(0.2f);
        Assert.True(view.IsUsing);
        Assert.Null(bolt.Ev);
    }

    [Fact]
    public void TheScreenIsDarkAroundAUnitForASecondOnly()
    {
        _game.Add("Prefab/SkillMask.prefab", """{ "name": "Mask", "rect": {}, "components": [ { "type": "RawImage" } ] }""");
        var map = new MapData(new(["1", "m", "60000,40000", "1000", "", "0,0", "0", "0", "", "", "", "", "", ""]), null);
        _game.Facade.DispatchEvent(MEventType.EnterScene, map);
        _game.Run(0.2f);
        SceneObject mask = _effects.Layers[1].Find("Mask")!.SceneObject;
        Assert.False(mask.ActiveSelf);
        RoleData hero = _game.Facade.RetrieveProxy<RoleProxy>().Manager.GetHeroConfig(1001)!;
        _effects.ShowSkillMask(new Role(hero, 0, static _ => { }));
        Assert.True(mask.ActiveSelf);
        _game.Run(1.1f);
        Assert.False(mask.ActiveSelf);
    }

    private sealed class Owner : AudioComponent, IView
    {
        public Owner(Transform scene)
        {
            Transform = new SceneObject("unit", scene).Transform;
            Foot = new SceneObject("foot", Transform).Transform;
        }

        public Vector3 Place { init => Transform.LocalPosition = value; }
        public Transform Transform { get; }
        public float Rotation { get; set; }
        public Transform Foot { get; }
        public Transform Foot1 => Foot;
        public bool IsObserved { get; set; }
    }
}
