using NSBehaviourTree;
using static NSBehaviourTree.Node;

namespace Ombrel.Simulation.Tests.Ai;

public class BehaviourTreeTests
{
    private readonly List<string> _ticked = [];
    private readonly Dictionary<string, StatusEnum> _answers = [];

    private Leaf Leaf(string name)
    {
        return new Leaf(name, () =>
        {
            _ticked.Add(name);
            return _answers[name];
        });
    }

    private T With<T>(T parent, params string[] leaves) where T : Node
    {
        foreach (string leaf in leaves)
            parent.AddChild(Leaf(leaf));
        return parent;
    }

    /// <summary>What a node answers to given answers of its leaves, and which leaves had their turn.</summary>
    private void Turn(Node node, string answers, StatusEnum expected, string ticked)
    {
        for (int i = 0; i < answers.Length; i++)
            _answers[((char)('A' + i)).ToString()] = answers[i] switch { 's' => StatusEnum.Success, 'r' => StatusEnum.Running, _ => StatusEnum.Failure };
        _ticked.Clear();
        Assert.Equal(expected, node.Process());
        Assert.Equal(ticked, string.Concat(_ticked));
    }

    [Fact]
    public void ASelectorTriesOnUntilOneRunsAndGoesOnWithThatOne()
    {
        Selector selector = With(new Selector(""), "A", "B", "C");
        Turn(selector, "ffr", StatusEnum.Running, "ABC");
        Turn(selector, "ssr", StatusEnum.Running, "C");
        Turn(selector, "ssf", StatusEnum.Failure, "C");
        Turn(selector, "fss", StatusEnum.Success, "AB");
        Turn(selector, "rss", StatusEnum.Running, "A");
    }

    [Fact]
    public void ASequenceStartsOverAfterAFailureWithAllBelowIt()
    {
        Selector below = With(new Selector(""), "B", "C");
        Sequence sequence = With(new Sequence(""), "A");
        sequence.AddChild(below);
        Turn(sequence, "sfr", StatusEnum.Running, "ABC");
        Turn(sequence, "sff", StatusEnum.Failure, "C");
        Turn(sequence, "ssf", StatusEnum.Success, "AB");
    }

    [Fact]
    public void AGuardedSequenceKeepsItsPlaceAfterAFailureButNotWithoutItsCondition()
    {
        var sequence = new DependencySequence("", With(new BehaviourTree(), "A"));
        With(sequence, "B", "C");
        Turn(sequence, "ssf", StatusEnum.Failure, "ABAC");
        Turn(sequence, "ssr", StatusEnum.Running, "AC");
        Turn(sequence, "rss", StatusEnum.Running, "A");
        Turn(sequence, "fss", StatusEnum.Failure, "A");
        Turn(sequence, "sss", StatusEnum.Success, "ABAC");
    }

    [Fact]
    public void ALoopTicksOneChildATurnWhileItsConditionHolds()
    {
        var loop = new Loop("", With(new BehaviourTree(), "A"));
        With(loop, "B", "C");
        Turn(loop, "sss", StatusEnum.Running, "AB");
        Turn(loop, "rss", StatusEnum.Running, "AC");
        Turn(loop, "ssf", StatusEnum.Running, "AB");
        Turn(loop, "ssf", StatusEnum.Failure, "AC");
        Turn(loop, "fss", StatusEnum.Success, "A");
        Turn(loop, "sss", StatusEnum.Running, "AC");
    }

    [Fact]
    public void APrioritySelectorPrefersWhatWorkedLately()
    {
        PrioritySelector selector = With(new PrioritySelector(""), "A", "B", "C");
        // Its sort moves equals.
        Turn(selector, "sff", StatusEnum.Running, "C");
        Turn(selector, "sff", StatusEnum.Success, "A");
        Turn(selector, "sff", StatusEnum.Running, "B");
        Turn(selector, "sff", StatusEnum.Success, "A");
        Assert.Equal("BAC", string.Concat(selector.Children.Select(child => child.Name)));
    }
}
