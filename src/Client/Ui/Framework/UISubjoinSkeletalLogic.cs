namespace ClientOnly.UI;

/// <summary>An animated figure on a panel.</summary>
public sealed class UISubjoinSkeletalLogic : UISubjoinLogicBase
{
    private const string Idle = "idle";

    private Animator? _skeletal;
    private LuaCall? _animationComplete;

    public override void Create(int id)
    {
        _skeletal = SceneObject.GetComponentInChildren<Animator>(includeInactive: true);
        if (_skeletal == null)
            return;
        _skeletal.Ended += _ => Complete(0f);
        _skeletal.KeepsState = _skeletal.Enabled = true;
        Play(Idle, loop: true, startAtFirstFrame: false);
    }

    public void Init(Transform target) => PlaceBelow(target);

    /// <summary>An animation that the figure doesn't have ends at once, or never when it loops.</summary>
    /// <param name="startAtFirstFrame">It always does; scripts give it.</param>
    public void Play(string name, bool loop, bool startAtFirstFrame)
    {
        if (_skeletal != null && _skeletal.Play(name, loop: loop))
            return;
        if (!loop)
            Scheduler.Instance.DelayCall(0f, Complete);
    }

    /// <summary>The last one given is called whenever an animation ends, for one that loops each time.</summary>
    public void SetCompleteCallback(ScriptFunction? function) =>
        _animationComplete = (_animationComplete ?? LuaCall.Create(null)) + function;

    public void SetGrey(bool grey)
    {
        foreach (Graphic graphic in SceneObject.GetComponentsInChildren<Graphic>(includeInactive: true))
            graphic.Effect = graphic.Effect with { X = grey ? 1f : 0f };
    }

    public override void OnUnspawn()
    {
        ReferencePool.Release(_animationComplete);
        _animationComplete = null;
    }

    public override void Release(bool isShutdown) => OnUnspawn();

    private void Complete(float elapsed) => _animationComplete?.CallWith();
}
