namespace Korvo.LocalServer;

/// <summary>One open connection, and who plays over it once somebody has signed in.</summary>
public sealed class Session
{
    readonly GameServer _server;
    readonly IConnection _connection;

    internal Session(GameServer server, IConnection connection) => (_server, _connection) = (server, connection);

    /// <summary>Null until the sign-in.</summary>
    public Account Account { get; internal set; }

    /// <summary>Takes one text message from the client.</summary>
    public void Receive(string message) => _server.Receive(this, message);

    /// <summary>Says that the connection has ended, from whichever side.</summary>
    public void Closed() => _server.Leave(this);

    internal void Send(string frame) => _connection.Send(frame);

    /// <summary>What still arrives after this is not heard.</summary>
    internal void Close()
    {
        _connection.Close();
        Closed();
    }
}
