namespace MVC.Interface;

public interface ICommand
{
    string Name { get; }

    void Start();
}
