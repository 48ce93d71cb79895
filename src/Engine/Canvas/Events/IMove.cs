namespace Ombrel.Engine;

/// <summary>A direction key was pressed while the object is the selected one.</summary>
public interface IMove
{
    void OnMove(MoveEvent e);
}
