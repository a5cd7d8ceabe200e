namespace Korvo.LocalServer;

using Microsoft.AspNetCore.Connections;

/// <summary>
/// The open connections that are no sockets of the game. When there are too many, the oldest is closed, so that idle
/// ones keep nobody out.
/// </summary>
sealed class Callers
{
    const int Most = 1024;

    readonly Lock _gate = new();
    readonly OrderedDictionary<string, ConnectionContext> _calls = [];

    public ConnectionDelegate Before(ConnectionDelegate serve) =>
        async call =>
        {
            ConnectionContext? oldest = null;
            lock (_gate)
            {
                if (_calls.Count == Most)
                {
                    oldest = _calls.GetAt(0).Value;
                    _calls.RemoveAt(0);
                }
                _calls.Add(call.ConnectionId, call);
            }
            oldest?.Abort();
            try
            {
                await serve(call);
            }
            finally
            {
                Forget(call.ConnectionId);
            }
        };

    /// <summary>It has become a socket of the game, or has ended.</summary>
    public void Forget(string call)
    {
        lock (_gate)
            _calls.Remove(call);
    }
}
