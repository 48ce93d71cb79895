using System.Numerics;
using CSCommon.Map;
using CSCommon.PathFinding;

namespace ClientOnly.Map;

/// <summary>Holds a map's layout in its scene. One with sub-maps stands for all of them together.</summary>
public class MapDataBehavior : Component
{
    /// <summary>Sprites farther up the screen lie deeper by this part of their height.</summary>
    private const float DepthDivisor = 10f;

    [Stored] public List<MapDataBehavior> children = [];
    [Stored] public FakeBoxCollider? walkableArea;
    [Stored] public FakeBoxCollider? mapBound;
    public StoredMapData? storedData;

    public Graph? Graph => storedData?.data.graph;

    public GridConfig? GridConfig => storedData?.data.gridConfig;

    public void SetRenderOrderSpriteRenders()
    {
        foreach (SpriteRenderer renderer in SceneObject.GetComponentsInChildren<SpriteRenderer>(true))
        {
            Vector3 position = renderer.Transform.LocalPosition;
            renderer.Transform.LocalPosition = position with { Z = position.Y / DepthDivisor };
        }
    }

    public IEnumerable<MapSerializeData> GetAll()
    {
        if (children.Count > 0)
        {
            foreach (MapDataBehavior child in children)
            {
                foreach (MapSerializeData data in child.GetAll())
                    yield return data;
            }
        }
        else if (storedData != null)
        {
            Vector3 position = Transform.Position;
            storedData.data.Center = new fix2(position.X, position.Z);
            yield return storedData.data;
        }
    }
}
