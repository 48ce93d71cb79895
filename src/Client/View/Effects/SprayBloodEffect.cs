namespace ClientOnly.Effect.View;

/// <summary>Blood of a unit: another stain on the ground each time, and drops that fly off.</summary>
public sealed class SprayBloodEffect : Component
{
    private readonly List<SpriteRenderer> _groundSprite = [];
    private SpriteRenderer? _ground, _dropRender;
    private Animator? _dropAnimator;

    public void SetColor(Color colour)
    {
        if (_ground.Alive())
            _ground.Color = colour;
        if (_dropRender.Alive())
            _dropRender.Color = colour;
    }

    protected override void OnCreated()
    {
        Transform.Find("SpriteSheet")?.SceneObject.GetComponentsInChildren(_groundSprite, includeInactive: true);
        _ground = Transform.Find("Root/Ground")?.GetComponent<SpriteRenderer>();
        SceneObject? drop = Transform.Find("Root/Drop")?.SceneObject;
        _dropRender = drop?.GetComponent<SpriteRenderer>();
        _dropAnimator = drop?.GetComponent<Animator>();
    }

    protected override void OnEnabled()
    {
        if (_ground.Alive())
        {
            _ground.Transform.LocalEulerAngles = new(0f, 0f, Random.Shared.Next(360));
            if (_groundSprite.Count > 1)
                _ground.Sprite = _groundSprite[Random.Shared.Next(_groundSprite.Count)].Sprite;
        }
        if (_dropAnimator.Alive() && _dropAnimator.Clips.Length == 1)
            _dropAnimator.Play(_dropAnimator.Clips[0]);
    }
}
