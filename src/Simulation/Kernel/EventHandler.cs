/*
 * Declares a callback that takes its argument as a plain object.
 */
namespace MVC.Event;

public delegate void EventHandler(object args);
