using System.Numerics;

namespace ClientOnly.UI;

/// <summary>The ways that marbles can take.</summary>
public sealed class HoodleData
{
    public List<PathData> pathDataList { get; set; } = [];

    public sealed class PathData
    {
        /// <summary>Several ways may share one.</summary>
        public int id { get; set; }

        public List<Vector2> positions { get; set; } = [];
    }
}
