/*
 * Declares dispatching by event type, with optional data and sender.
 */
namespace MVC.Interface;

public interface IEventDispatcher
{
    void DispatchEvent(int type);
    void DispatchEvent(int type, object? data);
    void DispatchEvent(int type, object? data, object? sender);
}
