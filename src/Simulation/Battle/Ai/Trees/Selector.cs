namespace NSBehaviourTree;

/// <summary>Tries its children in order until one doesn't fail.</summary>
public class Selector(string name) : Node(name)
{
    public override StatusEnum Process()
    {
        while (true)
        {
            StatusEnum status = Child.Process();
            if (status == StatusEnum.Running)
                return status;
            if (status == StatusEnum.Failure && Advance())
                continue;
            CurrentChild = 0;
            return status;
        }
    }
}
