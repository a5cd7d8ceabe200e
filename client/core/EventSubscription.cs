namespace Korvo.Core;

/// <summary>Ends one subscription when disposed. Whoever subscribes keeps it, or unsubscribes with an equal handler.</summary>
public sealed class EventSubscription<T> : IDisposable
{
    readonly HandlerList<T> _handlers;
    bool _disposed;

    internal EventSubscription(HandlerList<T> handlers, Action<T> action)
    {
        _handlers = handlers;
        Action = action;
    }

    public Action<T> Action { get; }

    public void Dispose()
    {
        if (!_disposed) _handlers.Remove(Action);
        _disposed = true;
    }
}
