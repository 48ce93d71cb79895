namespace ClientOnly.RoleModule;

/// <summary>A unit that is an effect: it has no animations, and it is there or not.</summary>
public sealed class RoleModelWithEffect(Transform parent, ModelData modelData, Action created)
    : RoleModelBody(parent, modelData, created), IRoleModel
{
    private float _alpha = 1f;

    public bool IsPlaying => false;
    public float Rotation { get; set; }
    public bool Enabled { set => Root.SceneObject.SetActive(value); }

    /// <summary>Tables name every unit's picture below "Character"; effects lie beside it.</summary>
    protected override string FileOf(string assetPath) => assetPath.Replace("Character", "Effect", StringComparison.Ordinal);

    protected override void BodyCreated(SceneObject body)
    {
        body.Transform.LocalScale = ModelData.DefaultScale.ToFloatVec();
        SetAlpha(_alpha);
    }

    public void PlayAnimation(string name, float speed)
    {
    }

    public void SetPause(bool pause)
    {
    }

    public void SetAlpha(float value)
    {
        _alpha = value;
        Body?.SceneObject.SetActive(value > 0f);
    }

    public void Reset(ModelData modelData)
    {
        ModelData = modelData;
        SetAlpha(1f);
    }
}
