namespace CSCommon.PathFinding;

/// <summary>Links the walkable places of a map. The program itself doesn't use it.</summary>
public static class GraphBuilder
{
    /// <summary>Blocks the cells whose middle lies in an obstacle's box, and hands the graph the map's interactive units.</summary>
    public static void BuildGraph(Graph graph, GridConfig gridConfig, MapSerializeData mapSerializeData)
    {
        foreach (ObstacleData obstacle in mapSerializeData.obstacles)
        {
            if (!obstacle.CarveInNavigationData)
                continue;
            for (int i = 0; i < gridConfig.gridWidth; i++)
            {
                for (int j = 0; j < gridConfig.gridHeight; j++)
                {
                    if (obstacle.Box.Box.Contains(gridConfig.GetWorldCoord(i, j, GridConfig.WorldCoordMode.Center)))
                        graph.ToggleWalkability(i, j, false);
                }
            }
        }
        graph.InteractUnitDatas.AddRange(mapSerializeData.interactUnits);
    }

    /// <summary>A cell is free where it is free in both graphs.</summary>
    public static void MergeGraph(Graph graphA, Graph graphB, Graph output)
    {
        for (int column = 0; column < graphA.Columns; column++)
        {
            for (int row = 0; row < graphA.Rows; row++)
            {
                graphA.TryGet(column, row, out Node a);
                graphB.TryGet(column, row, out Node b);
                output.ToggleWalkability(column, row, a.IsWalkable && b.IsWalkable);
            }
        }
    }
}
