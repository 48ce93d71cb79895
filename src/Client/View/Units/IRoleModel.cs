namespace ClientOnly.RoleModule;

/// <summary>The picture of a unit. What a kind of picture can't do it leaves out.</summary>
public interface IRoleModel
{
    Transform? Transform { get; }

    /// <summary>Where effects at the feet hang; the second turns with the unit.</summary>
    Transform? Foot { get; }

    Transform? Foot1 { get; }

    /// <summary>None until it is loaded.</summary>
    Transform? Body { get; }

    Transform? Head { get; }

    bool IsPlaying { get; }
    bool IsHidden { get; }
    bool IsLoadingModel { get; }

    /// <summary>Degrees.</summary>
    float Rotation { get; set; }

    bool Enabled { set; }

    /// <summary>Shows another unit of the same kind from now on.</summary>
    void Reset(ModelData modelData);

    /// <summary>Loads the body when it is first shown.</summary>
    bool Show();

    void Hide(bool highFrequency);
    void SetPause(bool pause);
    void PlayAnimation(string name, float speed);

    Transform? GetMountPoint(string mountPointName) => mountPointName == "Foot" ? Transform : null;

    void ChangeActionSpeed(float time, float speed)
    {
    }

    void ResetActionSpeed()
    {
    }

    void SetAlpha(float value)
    {
    }

    void Flash()
    {
    }

    void SetScale(float value)
    {
    }

    /// <summary>Takes the look of the model's present skin.</summary>
    void ReloadModel()
    {
    }

    void Destroy();
}
