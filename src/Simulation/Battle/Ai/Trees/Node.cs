namespace NSBehaviourTree;

/// <summary>A part of a behaviour tree. It remembers the child it is busy with, so a running one goes on where it was.</summary>
public class Node
{
    public enum StatusEnum
    {
        Success = 0,
        Running = 1,
        Failure = 2,
    }

    public Node()
    {
    }

    public Node(string name, int priority = 0)
    {
        Name = name;
        Priority = priority;
    }

    public StatusEnum Status { get; set; }

    public List<Node> Children { get; } = [];

    /// <summary>Index of the child that has the next turn.</summary>
    public int CurrentChild { get; set; }

    public string Name { get; set; } = "";
    public int Priority { get; set; }
    public uint Owner { get; set; }

    protected Node Child => Children[CurrentChild];

    public void AddChild(Node node) => Children.Add(node);

    public virtual StatusEnum Process() => Child.Process();

    public virtual void SetOwner(uint owner)
    {
        Owner = owner;
        for (int i = 0; i < Children.Count; i++)
            Children[i].SetOwner(owner);
    }

    public void Reset()
    {
        CurrentChild = 0;
        for (int i = 0; i < Children.Count; i++)
            Children[i].Reset();
    }

    /// <summary>Turns to the next child; after the last one starts again.</summary>
    /// <returns>Whether a child is left in this round.</returns>
    protected bool Advance()
    {
        CurrentChild++;
        if (CurrentChild < Children.Count)
            return true;
        CurrentChild = 0;
        return false;
    }
}
