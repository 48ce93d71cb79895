namespace NSBehaviourTree;

/// <summary>A selector that tries one child a turn, and first those that succeeded lately.</summary>
public class PrioritySelector(string name) : Node(name)
{
    private const int AfterSuccess = 1;
    private const int AfterFailure = 10;

    private bool _ordered;

    public override StatusEnum Process()
    {
        if (!_ordered)
        {
            _ordered = true;
            OrderNode();
        }
        Node child = Child;
        StatusEnum status = child.Process();
        if (status == StatusEnum.Running)
            return status;
        child.Priority = status == StatusEnum.Success ? AfterSuccess : AfterFailure;
        if (status == StatusEnum.Failure && Advance())
            return StatusEnum.Running;
        CurrentChild = 0;
        _ordered = false;
        return status;
    }

    private void OrderNode() => Sort(Children, 0, Children.Count - 1);

    // The order of equals decides later turns: this very sort belongs to the rules.
    private static void Sort(List<Node> nodes, int low, int high)
    {
        while (low < high)
        {
            int split = Partition(nodes, low, high);
            Sort(nodes, low, split - 1);
            low = split + 1;
        }
    }

    private static int Partition(List<Node> nodes, int low, int high)
    {
        int pivot = nodes[high].Priority;
        int marker = low - 1;
        for (int i = low; i < high; i++)
        {
            if (nodes[i].Priority >= pivot)
                continue;
            marker++;
            (nodes[marker], nodes[i]) = (nodes[i], nodes[marker]);
        }
        marker++;
        (nodes[marker], nodes[high]) = (nodes[high], nodes[marker]);
        return marker;
    }
}
