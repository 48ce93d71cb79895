namespace NSBehaviourTree;

public class Inverter(string name) : Node(name)
{
    public override StatusEnum Process() => Children[0].Process() switch
    {
        StatusEnum.Success => StatusEnum.Failure,
        StatusEnum.Failure => StatusEnum.Success,
        _ => StatusEnum.Running,
    };
}
