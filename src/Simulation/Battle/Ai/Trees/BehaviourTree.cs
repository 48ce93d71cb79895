using System.Text;

namespace NSBehaviourTree;

/// <summary>The root of a tree, or of the conditions of a guarded node.</summary>
public class BehaviourTree(string name = "Tree") : Node(name)
{
    private readonly record struct NodeLevel(int Level, Node Node);

    public override StatusEnum Process() => Children.Count == 0 ? StatusEnum.Success : Child.Process();

    public void PrintTree()
    {
        var text = new StringBuilder();
        var stack = new Stack<NodeLevel>();
        stack.Push(new(0, this));
        while (stack.TryPop(out NodeLevel top))
        {
            text.Append('-', top.Level).Append(top.Node.Name).Append('\n');
            for (int i = top.Node.Children.Count - 1; i >= 0; i--)
                stack.Push(new(top.Level + 1, top.Node.Children[i]));
        }
        Log.Info(text.ToString());
    }
}
