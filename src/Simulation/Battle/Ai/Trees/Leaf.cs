namespace NSBehaviourTree;

public class Leaf : Node
{
    public delegate StatusEnum Tick();

    public delegate StatusEnum TickM(int index);

    private readonly Tick? _processMethod;
    private readonly TickM? _processMethodM;
    private readonly int _index;

    public Leaf(string name, Tick processMethod, int priority = 0) : base(name, priority) => _processMethod = processMethod;

    public Leaf(string name, int index, TickM processMethod) : base(name)
    {
        _index = index;
        _processMethodM = processMethod;
    }

    public override StatusEnum Process() => _processMethod?.Invoke() ?? _processMethodM?.Invoke(_index) ?? StatusEnum.Failure;
}
