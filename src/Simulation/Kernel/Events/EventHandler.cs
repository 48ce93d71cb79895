/*
 * Declares the callback that EventDispatcher calls with an event's MEventArgs.
 */
namespace MVC.Event;

public delegate void EventHandler(MEventArgs args);
