using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Any template on a panel.</summary>
public sealed class UISubjoinPrefabLogic : UISubjoinLogicBase
{
    private readonly AuthoredOrders _orders = new(withGroups: true);

    public override void Create(int id) => FindNeedRefreshDepthChild();

    public void FindNeedRefreshDepthChild() => _orders.Record(SceneObject);

    public void Init(Transform? target, int sortingOrder, string layerName)
    {
        PlaceBelow(target);
        // Children may have come since.
        FindNeedRefreshDepthChild();
        SetOrder(sortingOrder, layerName);
    }

    public void SetOrder(int baseDepth, string layerName) => _orders.Apply(SceneObject, baseDepth, layerName);

    /// <summary>Does nothing; scripts call it.</summary>
    public void RestoreOrder()
    {
    }

    public override void OnUnspawn()
    {
        if (SceneObject.Alive())
            (Transform.LocalPosition, Transform.LocalScale, Transform.EulerAngles) = (default, Vector3.One, default);
    }
}
