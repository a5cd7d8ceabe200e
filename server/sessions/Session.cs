namespace Korvo.LocalServer;

/// <summary>One open connection, and who plays over it once somebody has signed in.</summary>
public sealed class Session
{
    readonly GameServer _server;
    readonly IConnection _connection;

    internal Session(GameServer server, IConnection connection, DateTimeOffset opened)
    {
        _server = server;
        _connection = connection;
        Opened = opened;
        LastPlayed = opened;
    }

    public bool IsSignedIn => Key.Player != 0;

    internal SessionKey Key { get; set; }
    internal DateTimeOffset Opened { get; }

    /// <summary>When the player has last done something that counts in the game; until then, when he came.</summary>
    internal DateTimeOffset LastPlayed { get; set; }

    /// <summary>When anything came from the client, which says something every other second while its line lives.</summary>
    internal DateTimeOffset LastHeard { get; set; }
    internal int InvalidMessages { get; set; }

    /// <summary>Takes one text message from the client.</summary>
    public void Receive(string message) => _server.Receive(this, message);

    /// <summary>Says that the connection has ended, from whichever side.</summary>
    public void OnClosed() => _server.OnSessionClosed(this);

    internal void Send(OutgoingMessage message) => _connection.Send(message);

    /// <summary>What still arrives after this is not heard.</summary>
    internal void Close()
    {
        _connection.Close();
        OnClosed();
    }
}

/// <summary>Whose a connection is, and whether it is his first or the second one that a battle has.</summary>
/// <param name="Player">0 until the sign-in.</param>
readonly record struct SessionKey(int Player, bool IsForBattle = false)
{
    /// <summary>Where a player hears of an event.</summary>
    public static SessionKey ForEvent(int player, RemoteEventName name) =>
        new(
            player,
            name
                is RemoteEventName.battle
                    or RemoteEventName.battle_private
                    or RemoteEventName.battle_new_round
                    or RemoteEventName.battle_activity_log
                    or RemoteEventName.battle_finish
        );
}
