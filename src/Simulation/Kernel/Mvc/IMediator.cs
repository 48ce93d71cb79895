namespace MVC.Interface;

/// <summary>A view module, as the facade sees it. The program hands them over; without a window there are none.</summary>
public interface IMediator
{
    string Name { get; }

    void Start();
}
