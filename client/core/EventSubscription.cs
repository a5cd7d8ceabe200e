namespace Korvo.Core;

using Korvo.Engine;

/// <summary>Removes a handler from an event when it is disposed.</summary>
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

    /// <summary>Returns null if the handler is already subscribed.</summary>
    internal static EventSubscription<T> TryCreate(HandlerList<T> handlers, Action<T> action, bool atFront = false) =>
        handlers.Add(action, atFront) ? new(handlers, action) : null;

    public void Dispose()
    {
        if (!_disposed)
            _handlers.Remove(Action);
        _disposed = true;
    }
}
