namespace Korvo.Core;

using Korvo.Engine;

/// <summary>
/// Carries typed signals between services and views that do not know each other. Handlers run synchronously, in order
/// of subscription, and only for exactly the signal class named in the call: derived classes are signals of their own.
/// </summary>
public abstract class Messenger<TSignal>
{
    readonly Dictionary<Type, object> _subscriptions = [];

    /// <summary>
    /// A high-priority handler goes first. Returns null, and changes nothing, when the same method of the same owner is
    /// subscribed already.
    /// </summary>
    public EventSubscription<T> Subscribe<T>(Action<T> handler, bool highPriority = false)
        where T : TSignal
    {
        var handlers = Handlers<T>();
        if (handlers == null)
        {
            handlers = new HandlerList<T>();
            _subscriptions[typeof(T)] = handlers;
        }
        return EventSubscription<T>.To(handlers, handler, highPriority);
    }

    public void Unsubscribe<T>(Action<T> handler)
        where T : TSignal => Handlers<T>()?.Remove(handler);

    /// <summary>
    /// Calls the handlers of <typeparamref name="T"/>; some signals without fields are raised as null.
    /// </summary>
    public void RaiseEvent<T>(T eventData)
        where T : TSignal => Handlers<T>()?.Call(in eventData);

    HandlerList<T> Handlers<T>() =>
        _subscriptions.TryGetValue(typeof(T), out object handlers) ? (HandlerList<T>)handlers : null;
}
