using System.Collections;

namespace ClientOnly.Tools;

/// <summary>A command on the developers' panel.</summary>
public abstract class CheatItemBase : Component
{
    private const string Done = "成功", Refused = "失败";

    public CheatAction Action { get; private set; } = null!;

    public void SetData(CheatAction action) => Action = action;

    /// <summary>Says for a second whether the command has run. The log tells which argument it can't take.</summary>
    protected IEnumerator Run(string[] arguments, Label caption, string usual)
    {
        caption.Text = Perform(arguments) ? Done : Refused;
        yield return Wait.RealSeconds(1f);
        caption.Text = usual;
    }

    private bool Perform(string[] arguments)
    {
        try
        {
            Action.Perform(arguments);
            return true;
        }
        catch (FormatException error)
        {
            Log.Error(error.Message);
            return false;
        }
    }
}
