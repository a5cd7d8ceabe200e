namespace Korvo.LocalServer;

using Microsoft.AspNetCore.Connections;

/// <summary>
/// Limits the open connections that are not web sockets. If there are too many, the oldest is closed, so that idle ones
/// do not block new ones.
/// </summary>
sealed class ConnectionLimiter
{
    const int MaxConnections = 1024;

    readonly Lock _gate = new();
    readonly OrderedDictionary<string, ConnectionContext> _connections = [];

    public ConnectionDelegate Wrap(ConnectionDelegate next) =>
        async call =>
        {
            ConnectionContext? oldest = null;
            lock (_gate)
            {
                if (_connections.Count == MaxConnections)
                {
                    oldest = _connections.GetAt(0).Value;
                    _connections.RemoveAt(0);
                }
                _connections.Add(call.ConnectionId, call);
            }
            oldest?.Abort();
            try
            {
                await next(call);
            }
            finally
            {
                Release(call.ConnectionId);
            }
        };

    /// <summary>Called when a connection has become a web socket or has ended.</summary>
    public void Release(string connectionId)
    {
        lock (_gate)
            _connections.Remove(connectionId);
    }
}
