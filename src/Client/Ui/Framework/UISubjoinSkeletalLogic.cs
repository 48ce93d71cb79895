namespace ClientOnly.UI;

/// <summary>An animated figure on a panel.</summary>
public sealed class UISubjoinSkeletalLogic : UISubjoinLogicBase
{
    private const string Idle = "idle";

    private Animator? m_Skeletal;
    private LuaCall? m_AnimationComplete;

    public override void Create(int id)
    {
        m_Skeletal = SceneObject.GetComponentInChildren<Animator>(includeInactive: true);
        if (m_Skeletal == null)
            return;
        m_Skeletal.Ended += _ => Complete(0f);
        m_Skeletal.KeepsState = m_Skeletal.Enabled = true;
        Play(Idle, loop: true, startAtFirstFrame: false);
    }

    public void Init(Transform target) => PlaceBelow(target);

    /// <summary>An animation that the figure doesn't have ends at once, or never when it loops.</summary>
    /// <param name="startAtFirstFrame">It always does; scripts give it.</param>
    public void Play(string name, bool loop, bool startAtFirstFrame)
    {
        if (m_Skeletal != null && m_Skeletal.Play(name, loop: loop))
            return;
        if (!loop)
            Scheduler.Instance.DelayCall(0f, Complete);
    }

    /// <summary>The last one given is called whenever an animation ends, for one that loops each time.</summary>
    public void SetCompleteCallback(ScriptFunction? function) =>
        m_AnimationComplete = (m_AnimationComplete ?? LuaCall.Create(null)) + function;

    public void SetGrey(bool grey)
    {
        foreach (var graphic in SceneObject.GetComponentsInChildren<Graphic>(includeInactive: true))
            graphic.Effect = graphic.Effect with { X = grey ? 1f : 0f };
    }

    public override void OnUnspawn()
    {
        ReferencePool.Release(m_AnimationComplete);
        m_AnimationComplete = null;
    }

    public override void Release(bool isShutdown) => OnUnspawn();

    private void Complete(float elapsed) => m_AnimationComplete?.CallWith();
}
