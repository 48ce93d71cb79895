namespace NSBehaviourTree;

/// <summary>Goes round its children, at most one a turn, until its condition fails.</summary>
public class Loop(string name, BehaviourTree dependency) : Node(name)
{
    private readonly BehaviourTree _dependency = dependency;

    public override StatusEnum Process()
    {
        if (_dependency.Process() == StatusEnum.Failure)
            return StatusEnum.Success;
        StatusEnum status = Child.Process();
        if (status != StatusEnum.Success)
            return status;
        Advance();
        return StatusEnum.Running;
    }
}
