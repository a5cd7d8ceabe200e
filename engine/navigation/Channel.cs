namespace Korvo.Engine;

/// <summary>
/// Sends messages between the navigation graph, the views and other subscribers. Handlers are called before
/// <see cref="Send{T}"/> returns.
/// </summary>
public static class Channel
{
    static readonly Dictionary<Type, object> Handlers = [];

    /// <summary>Adds a handler, unless it was added before. If requested, it is called before all others.</summary>
    public static void AddHandler<T>(Action<T> handler, bool callFirst = false)
        where T : ChannelMessage
    {
        var handlers = FindHandlers<T>();
        if (handlers == null)
        {
            // A handler may remove itself and the next one. The others must still be called.
            handlers = new() { SkipsRemovedHandlers = true };
            Handlers[typeof(T)] = handlers;
        }
        handlers.Add(handler, callFirst);
    }

    public static void RemoveHandler<T>(Action<T> handler)
        where T : ChannelMessage => FindHandlers<T>()?.Remove(handler);

    /// <summary>Calls the handlers for exactly this type. If one throws, the others are still called.</summary>
    public static void Send<T>(T message)
        where T : ChannelMessage => FindHandlers<T>()?.Invoke(in message, reportErrors: true);

    static HandlerList<T> FindHandlers<T>() =>
        Handlers.TryGetValue(typeof(T), out object handlers) ? (HandlerList<T>)handlers : null;

    internal static void Reset() => Handlers.Clear();
}
