namespace Ombrel.Engine;

/// <summary>A component that hears the events of the animator on its own object.</summary>
public interface IAnimationListener
{
    void OnAnimationEvent(AnimationEvent happened);

    /// <summary>It is about to switch the animator off, which then shows nothing before.</summary>
    bool HoldsAnimatorBack => false;
}
