// What the scripts do with a running tween, and what they hear of it.
public static partial class Tween
{
    public static void TweenKill(TweenHandle tween, bool complete) => tween.Kill(complete);

    public static void TweenPause(TweenHandle tween) => tween.Pause();

    public static void TweenPlay(TweenHandle tween) => tween.Play();

    public static void TweenComplete(TweenHandle tween) => tween.Complete();

    public static TweenHandle TweenSequence() => Tweens.Sequence();

    /// <summary>
    /// A handle that isn't a sequence is passed over without an error: the cast gives null and
    /// Append isn't called. The cast is needed because TweenSequence hands its result out as a
    /// plain TweenHandle.
    /// </summary>
    public static void TweenSequenceAppend(TweenHandle sequence, TweenHandle tween) => (sequence as TweenSequence)?.Append(tween);

    /// <summary>
    /// The number is captured here and handed back unchanged with each call. Nothing checks that it
    /// is unique, so tweens given the same number can't be told apart by it.
    /// </summary>
    public static void TweenOnStart(TweenHandle tween, int id) => tween.OnStart(() => HostLuaBridge.OnTweenStart(id));

    public static void TweenOnPlay(TweenHandle tween, int id) => tween.OnPlay(() => HostLuaBridge.OnTweenPlay(id));

    public static void TweenOnUpdate(TweenHandle tween, int id) => tween.OnUpdate(() => HostLuaBridge.OnTweenUpdate(id));

    public static void TweenOnComplete(TweenHandle tween, int id) => tween.OnComplete(() => HostLuaBridge.OnTweenComplete(id));

    public static void TweenOnPause(TweenHandle tween, int id) => tween.OnPause(() => HostLuaBridge.OnTweenPause(id));

    public static void TweenOnKill(TweenHandle tween, int id) => tween.OnKill(() => HostLuaBridge.OnTweenKill(id));
}
