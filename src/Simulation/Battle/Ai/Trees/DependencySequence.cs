namespace NSBehaviourTree;

/// <summary>A sequence under a condition that is tested before every step. A step that fails is tried again.</summary>
public class DependencySequence(string name, BehaviourTree dependency) : Node(name)
{
    private readonly BehaviourTree _dependency = dependency;

    public override StatusEnum Process()
    {
        while (true)
        {
            StatusEnum condition = _dependency.Process();
            if (condition == StatusEnum.Failure)
                Reset();
            if (condition != StatusEnum.Success)
                return condition;

            StatusEnum status = Child.Process();
            if (status != StatusEnum.Success || !Advance())
                return status;
        }
    }

    public override void SetOwner(uint owner)
    {
        base.SetOwner(owner);
        _dependency.SetOwner(owner);
    }
}
