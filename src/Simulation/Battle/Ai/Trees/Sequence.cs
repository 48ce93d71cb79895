namespace NSBehaviourTree;

/// <summary>Runs its children in order; one that fails starts everything over.</summary>
public class Sequence(string name) : Node(name)
{
    public override StatusEnum Process()
    {
        while (true)
        {
            StatusEnum status = Child.Process();
            if (status == StatusEnum.Failure)
                Reset();
            if (status != StatusEnum.Success || !Advance())
                return status;
        }
    }
}
