namespace Korvo.Core;

using Korvo.Engine;

/// <summary>
/// Ends one subscription when disposed. Whoever subscribes keeps it, or unsubscribes with an equal handler.
/// </summary>
public sealed class EventSubscription<T> : IDisposable
{
    readonly HandlerList<T> _handlers;
    bool _disposed;

    EventSubscription(HandlerList<T> handlers, Action<T> action)
    {
        _handlers = handlers;
        Action = action;
    }

    public Action<T> Action { get; }

    /// <summary>Null, and nothing changes, when an equal handler is in the list already.</summary>
    internal static EventSubscription<T> To(HandlerList<T> handlers, Action<T> action, bool atFront = false) =>
        handlers.Add(action, atFront) ? new(handlers, action) : null;

    public void Dispose()
    {
        if (!_disposed)
            _handlers.Remove(Action);
        _disposed = true;
    }
}
