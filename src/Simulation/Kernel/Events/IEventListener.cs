/*
 * Declares adding listeners by priority and removing one or all.
 */
namespace MVC.Interface;

public interface IEventListener
{
    void AddEventListener(int type, EventHandler handler, int priority);
    void RemoveEventListener(int type);
    void RemoveEventListener(int type, EventHandler handler);
}
