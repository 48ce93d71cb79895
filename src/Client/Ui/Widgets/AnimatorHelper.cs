using System.Collections;

namespace ClientOnly.UI;

/// <summary>Plays the states of the animator on its object and tells when one has ended. It keeps the animator off in between.</summary>
public sealed class AnimatorHelper : Component, IAnimationListener
{
    private const float WakeSeconds = 0.01f;

    private readonly CallBackListener _callBackListener = new();
    private Action? _hostCallBack;
    private bool _isCreated, _animStart;
    private string _animName = "";

    [Stored] public List<Curve> AnimationCurves { get; set; } = [];

    /// <summary>The animator plays from the start on.</summary>
    [Stored] public bool StartActivateAnimator { get; set; }

    /// <summary>Switches the animator off when the present play ends.</summary>
    public bool m_AniamtionAutoClose { get; set; }

    public AnimationClip[]? m_AnimationClips => Animator?.Clips;

    bool IAnimationListener.HoldsAnimatorBack => !_isCreated && !StartActivateAnimator;

    private Animator? Animator => GetComponent<Animator>();

    /// <summary>The answer is the time it will take.</summary>
    /// <param name="speed">Every state plays at its own speed, whatever this says.</param>
    /// <param name="starttime">The part of the state that is left out, 0 to 1.</param>
    public float Play(string name, float speed, bool autoStop, ScriptFunction? luaCallBack, Action? callBack, float starttime)
    {
        _animStart = false;
        // Goes on when the object is hidden meanwhile.
        RoutineRunner.Main.Start(PlayAnim(name, 1f, autoStop, luaCallBack, callBack, starttime));
        return GetAnimTime(name) * (1f - starttime);
    }

    public IEnumerator PlayAnim(string name, float speed, bool autoStop, ScriptFunction? luaCallBack, Action? callBack, float starttime)
    {
        if (!SceneObject.Alive())
            yield break;
        if (Animator is not { Clips.Length: > 0 } animator)
        {
            EndAtOnce("没有Animator组件或动画，尝试播放动画:" + name, luaCallBack, callBack);
            yield break;
        }
        animator.Enabled = true;
        yield return Wait.Seconds(WakeSeconds);
        if (!SceneObject.Alive())
            yield break;
        if (!animator.HasState(name))
        {
            EndAtOnce("尝试播放一个空动画:" + name, luaCallBack, callBack);
            yield break;
        }
        _callBackListener.AddLua(CallBackType.AnimCall, InstanceId, luaCallBack);
        (_hostCallBack, _animName, m_AniamtionAutoClose) = (callBack, name, autoStop);
        animator.Speed = speed;
        animator.Play(name, starttime);
        _animStart = true;
    }

    public void PlayFinish()
    {
        _callBackListener.CallLua(CallBackType.AnimCall, InstanceId);
        _hostCallBack?.Invoke();
        if (m_AniamtionAutoClose)
            Stop();
    }

    public void Stop()
    {
        if (Animator is { } animator)
            animator.Enabled = false;
    }

    /// <summary>Switches the animator on.</summary>
    public new void Enabled()
    {
        if (Animator is { } animator)
            animator.Enabled = true;
    }

    public void SetActive(bool isShow) => SceneObject.SetActive(isShow);

    /// <summary>In seconds; 0 when there is no such animation.</summary>
    public float GetAnimTime(string stateName) => Animator?.FindClip(stateName)?.Length ?? 0f;

    public Curve? GetAnimationCurve(int index) => index >= AnimationCurves.Count ? null : AnimationCurves[index];

    public void FrameEvent1() => _callBackListener.CallLua(CallBackType.AnimFrameCall1, InstanceId);

    public void FrameEvent2() => _callBackListener.CallLua(CallBackType.AnimFrameCall2, InstanceId);

    public void FrameEvent3() => _callBackListener.CallLua(CallBackType.AnimFrameCall3, InstanceId);

    public void SetFrameEvent1(ScriptFunction? callBack) => _callBackListener.AddLua(CallBackType.AnimFrameCall1, InstanceId, callBack);

    public void SetFrameEvent2(ScriptFunction? callBack) => _callBackListener.AddLua(CallBackType.AnimFrameCall2, InstanceId, callBack);

    public void SetFrameEvent3(ScriptFunction? callBack) => _callBackListener.AddLua(CallBackType.AnimFrameCall3, InstanceId, callBack);

    void IAnimationListener.OnAnimationEvent(AnimationEvent happened)
    {
        switch (happened.Name)
        {
            case nameof(FrameEvent1):
                FrameEvent1();
                break;
            case nameof(FrameEvent2):
                FrameEvent2();
                break;
            case nameof(FrameEvent3):
                FrameEvent3();
                break;
        }
    }

    protected override void OnCreated()
    {
        _isCreated = true;
        if (!StartActivateAnimator)
            Stop();
    }

    protected override void OnLateFrame()
    {
        if (!_animStart || Animator is not { } animator || animator.State != _animName || animator.NormalizedTime < 1f)
            return;
        _animStart = false;
        PlayFinish();
    }

    protected override void OnDestroyed() => _callBackListener.Release();

    private static void EndAtOnce(string notice, ScriptFunction? luaCallBack, Action? callBack)
    {
        luaCallBack?.CallBack();
        callBack?.Invoke();
        Log.Info(notice);
    }
}
