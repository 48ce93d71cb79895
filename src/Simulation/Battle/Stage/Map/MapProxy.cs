using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Map;

/// <summary>Enters and leaves the battle's map, and finds random places on it.</summary>
public class MapProxy(GameFacade facade) : Proxy(facade, nameof(MapProxy))
{
    public MapManager Manager { get; set; } = new();

    public override void Clear() => Manager.Clear();

    // TODO maps
    public void EnterScene(int mapId)
    {
    }

    public void ExitScene()
    {
    }

    public fix3 GetPointInMap(fix edge) => default;

    public bool GetPointInMap(fix edge, fix minRange, out fix3 result)
    {
        result = default;
        return true;
    }

    public fix3 GetRandomPoint(fix3 center, fix innerRadius, fix outerRadius, fix edge) => center;

    public fix3 GetRandomPoint(fix3 center, fix2 innerSize, fix2 outerSize, fix edge) => center;
}
