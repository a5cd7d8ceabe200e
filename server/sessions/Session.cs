namespace Korvo.LocalServer;

/// <summary>An open connection, and the player who has signed in over it.</summary>
public sealed class Session
{
    readonly GameServer _server;
    readonly IConnection _connection;

    internal Session(GameServer server, IConnection connection, DateTimeOffset opened)
    {
        _server = server;
        _connection = connection;
        Opened = opened;
        LastActionTime = opened;
    }

    public bool IsSignedIn => Key.Player != 0;

    internal SessionKey Key { get; set; }
    internal DateTimeOffset Opened { get; }

    /// <summary>When the player last did something in the game, or when he connected if he has done nothing.</summary>
    internal DateTimeOffset LastActionTime { get; set; }

    /// <summary>When the last message arrived from the client, which sends one every other second.</summary>
    internal DateTimeOffset LastMessageTime { get; set; }
    internal int InvalidMessages { get; set; }

    /// <summary>Handles a text message from the client.</summary>
    public void Receive(string message) => _server.Receive(this, message);

    /// <summary>Called when the connection has ended, from either side.</summary>
    public void OnClosed() => _server.OnSessionClosed(this);

    internal void Send(OutgoingMessage message) => _connection.Send(message);

    /// <summary>
    /// Closes the connection, and removes this session from <see cref="Sessions"/>. Messages that still arrive are
    /// ignored.
    /// </summary>
    internal void Close()
    {
        _connection.Close();
        OnClosed();
    }
}

/// <summary>The player of a connection, and whether it is his main connection or the one for his battle.</summary>
/// <param name="Player">0 before the sign-in.</param>
readonly record struct SessionKey(int Player, bool IsForBattle = false)
{
    /// <summary>The connection over which a player receives this event.</summary>
    public static SessionKey ForEvent(int playerId, RemoteEventName eventName) =>
        new(
            playerId,
            eventName
                is RemoteEventName.battle
                    or RemoteEventName.battle_private
                    or RemoteEventName.battle_new_round
                    or RemoteEventName.battle_activity_log
                    or RemoteEventName.battle_finish
        );
}
