namespace ClientOnly.RoleModule;

/// <summary>Plays the animations of a body that is made of moving parts.</summary>
public sealed class SkeletalRenderer : Component
{
    private Animator? _animator;
    private string _animationName = "";
    private bool _loop;

    /// <summary>Told the name of an animation that doesn't loop when it is over.</summary>
    public Action<string>? AnimationEndCallback { get; set; }

    public bool IsPlaying { get; private set; }

    protected override void OnCreated()
    {
        _animator = GetComponent<Animator>();
        if (_animator != null)
            _animator.Ended += AnimationComplete;
    }

    /// <summary>A name that the body doesn't know changes nothing.</summary>
    public void Play(string animationName, bool loop)
    {
        if (_animator == null || !_animator.HasState(animationName))
            return;
        (IsPlaying, _animationName, _loop) = (true, animationName, loop);
        _animator.Play(animationName, loop: loop);
    }

    public void SetSpeed(float speed)
    {
        if (_animator != null)
            _animator.Speed = speed;
    }

    private void AnimationComplete(AnimationClip clip)
    {
        if (_loop || clip.Name != _animationName)
            return;
        IsPlaying = false;
        AnimationEndCallback?.Invoke(_animationName);
    }
}
