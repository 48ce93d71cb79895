using System.Collections;

namespace ClientOnly.Tools;

/// <summary>A command on the developers' panel.</summary>
public abstract class CheatItemBase : Component
{
    private const string Done = "成功";

    public CheatAction Action { get; private set; } = null!;

    public void SetData(CheatAction action) => Action = action;

    /// <summary>Says for a second that the command has run. A failure is logged, and nothing is said.</summary>
    protected IEnumerator Run(string[] arguments, Label caption, string usual)
    {
        Action.Perform(arguments);
        caption.Text = Done;
        yield return Wait.RealSeconds(1f);
        caption.Text = usual;
    }
}
