namespace Korvo.Engine;

/// <summary>
/// Carries messages between the navigation graph, the views and whoever follows them. Handlers run before
/// <see cref="Send{T}"/> returns.
/// </summary>
public static class Channel
{
    static readonly Dictionary<Type, object> Handlers = [];

    /// <summary>
    /// Adding an equal handler twice keeps one. One that goes first hears a message before all that were there already.
    /// </summary>
    public static void Add<T>(Action<T> handler, bool first = false)
        where T : ChannelMessage
    {
        if (Of<T>() is not { } handlers)
        {
            handlers = new() { CrossesGaps = true };
            Handlers[typeof(T)] = handlers;
        }
        handlers.Add(handler, first);
    }

    public static void Remove<T>(Action<T> handler)
        where T : ChannelMessage => Of<T>()?.Remove(handler);

    /// <summary>Calls the handlers of exactly this type; one that fails takes no other down.</summary>
    public static void Send<T>(T message)
        where T : ChannelMessage => Of<T>()?.Call(in message, isGuarded: true);

    static HandlerList<T> Of<T>() =>
        Handlers.TryGetValue(typeof(T), out object handlers) ? (HandlerList<T>)handlers : null;

    internal static void Reset() => Handlers.Clear();
}
