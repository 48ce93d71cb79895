namespace Tulvo.Runtime;

/// <summary>What the service measured last.</summary>
public sealed class OrvikMetrics
{
    public Dirtyable<UdpAssociateMetrics> UdpAssociateMetrics { get; } = new(new());

    /// <summary>Locked by whoever reads or changes the list.</summary>
    public Dirtyable<List<PathDetail>> AccPathDetails { get; } = new([]);
}
