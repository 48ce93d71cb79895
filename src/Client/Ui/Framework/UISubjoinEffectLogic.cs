using System.Collections;

namespace ClientOnly.UI;

/// <summary>An effect on a panel.</summary>
public sealed class UISubjoinEffectLogic : UISubjoinLogicBase
{
    private readonly AuthoredOrders _orders = new(withGroups: false);
    private Routine? m_DelayPlayRoutine;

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
        m_DelayPlayRoutine?.Stop();
        m_DelayPlayRoutine = RoutineRunner.Main.Start(ShowAtEndOfFrame());
    }

    public override void OnUnspawn() => StopReplay();

    public override void Release(bool isShutdown) => StopReplay();

    protected override void OnDestroyed() => StopReplay();

    private IEnumerator ShowAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        m_DelayPlayRoutine = null;
        if (SceneObject.Alive())
            SceneObject.SetActive(true);
    }

    private void StopReplay()
    {
        m_DelayPlayRoutine?.Stop();
        m_DelayPlayRoutine = null;
    }
}
