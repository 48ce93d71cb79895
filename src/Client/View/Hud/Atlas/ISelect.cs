namespace UI;

/// <summary>Shows one of several states.</summary>
public interface ISelect
{
    void Set(int state);
}
