namespace Ombrel.Engine;

/// <summary>The object became the one that keys speak to, or is it no longer.</summary>
public interface ISelect
{
    void OnSelected();

    void OnDeselected();
}
