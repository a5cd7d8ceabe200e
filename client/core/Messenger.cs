namespace Korvo.Core;

using Korvo.Engine;

/// <summary>
/// An event bus for typed signals between services and views. Handlers are called synchronously, in the order of
/// subscription. They only receive signals of exactly their type, not of derived types.
/// </summary>
public abstract class Messenger<TSignal>
{
    readonly Dictionary<Type, object> _subscriptions = [];

    /// <summary>Adds a handler. If it is already subscribed, does nothing and returns null.</summary>
    /// <param name="highPriority">If true, the handler is called before all others.</param>
    public EventSubscription<T> Subscribe<T>(Action<T> handler, bool highPriority = false)
        where T : TSignal
    {
        var handlers = FindHandlers<T>();
        if (handlers == null)
        {
            handlers = new HandlerList<T>();
            _subscriptions[typeof(T)] = handlers;
        }
        return EventSubscription<T>.TryCreate(handlers, handler, highPriority);
    }

    public void Unsubscribe<T>(Action<T> handler)
        where T : TSignal => FindHandlers<T>()?.Remove(handler);

    /// <summary>Calls all handlers of this signal type. Some signals without data are passed as null.</summary>
    public void RaiseEvent<T>(T eventData)
        where T : TSignal => FindHandlers<T>()?.Invoke(in eventData);

    HandlerList<T> FindHandlers<T>() =>
        _subscriptions.TryGetValue(typeof(T), out object handlers) ? (HandlerList<T>)handlers : null;
}
