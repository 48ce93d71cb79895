using System.Collections;

namespace ClientOnly.UI;

/// <summary>An effect on a panel.</summary>
public sealed class UISubjoinEffectLogic : UISubjoinLogicBase
{
    private readonly AuthoredOrders _orders = new(withGroups: false);
    private Routine? _delayPlayRoutine;

    public override void Create(int id) => FindNeedRefreshDepthChild();

    public void FindNeedRefreshDepthChild() => _orders.Record(SceneObject);

    public void Init(Transform? target, int sortingOrder, string layerName)
    {
        if (target.Alive())
        {
            Transform.SetParent(target, keepWorldPlacement: false);
            Transform.LocalPosition = default;
        }
        SetOrder(sortingOrder, layerName);
    }

    public void SetOrder(int baseDepth, string layerName) => _orders.Apply(SceneObject, baseDepth, layerName);

    /// <summary>Does nothing; scripts call it.</summary>
    public void RestoreOrder()
    {
    }

    /// <summary>Begins anew with the next frame.</summary>
    public void Replay()
    {
        if (!SceneObject.Alive())
            return;
        SceneObject.SetActive(false);
        _delayPlayRoutine?.Stop();
        _delayPlayRoutine = RoutineRunner.Main.Start(ShowAtEndOfFrame());
    }

    public override void OnUnspawn() => StopReplay();

    public override void Release(bool isShutdown) => StopReplay();

    protected override void OnDestroyed() => StopReplay();

    private IEnumerator ShowAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        _delayPlayRoutine = null;
        if (SceneObject.Alive())
            SceneObject.SetActive(true);
    }

    private void StopReplay()
    {
        _delayPlayRoutine?.Stop();
        _delayPlayRoutine = null;
    }
}
