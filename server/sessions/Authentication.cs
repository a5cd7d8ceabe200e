namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// Assigns connections to players. Each method returns the player's turn. If that turn is refused, the connection stays
/// as it was.
/// </summary>
public static class Authentication
{
    static readonly TimeSpan KeyLifetime = TimeSpan.FromMinutes(5);
    static readonly TimeSpan MaxIdleTime = TimeSpan.FromMinutes(5);
    static readonly TimeSpan NewcomerIdleTime = TimeSpan.FromMinutes(1);

    /// <summary>Signs in the owner of a token over this connection, and signs him out everywhere else.</summary>
    public static Turn SignIn(this Turn turn, string token, string? device)
    {
        var player = turn.ForPlayer(turn.Server.Tokens.Authenticate(token, device));
        if (player.Account.IsNew && turn.Server.Accounts.IsFull)
            turn.DeleteOfflineBeginner();
        return turn.AssignSession(new(player.Account.Id));
    }

    /// <summary>Makes room for a new player: deletes the offline beginner with the least experience.</summary>
    static void DeleteOfflineBeginner(this Turn turn)
    {
        // Sorted by experience, the least first.
        var beginners = turn.Server.Accounts.GetBeginners();
        int offlineBeginner = beginners.Find(player => !turn.Server.Sessions.IsConnected(player));
        turn.Require(offlineBeginner != 0, Refusal.ServerFull);
        turn.ForPlayer(offlineBeginner).DeleteAccount();
    }

    /// <summary>
    /// Creates a key with which the player can open the connection for a battle. It is valid once, for a few minutes,
    /// and replaces any earlier key.
    /// </summary>
    public static string IssueBattleKey(this Turn turn)
    {
        string key = RandomNumberGenerator.GetHexString(32);
        turn.Account.BattleKey.Hash = ComputeHash(key);
        turn.Account.BattleKey.Expires = (turn.Now + KeyLifetime).ToUnixTimeSeconds();
        return key;
    }

    /// <summary>Makes this the player's second connection, for the events of his battle. The first one stays.</summary>
    public static Turn AuthenticateBattleSocket(this Turn turn, int playerId, string key)
    {
        const string error = "error_battle_key";
        turn.Require(turn.Account == null && turn.Server.Accounts.Exists(playerId), error);
        var battleKey = turn.ForPlayer(playerId).Account.BattleKey;
        turn.Require(battleKey.Hash == ComputeHash(key) && turn.UnixNow <= battleKey.Expires, error);
        battleKey.Hash = null;
        return turn.AssignSession(new(playerId, IsForBattle: true));
    }

    static Turn AssignSession(this Turn turn, SessionKey key)
    {
        var player = turn.ForPlayer(key.Player);
        if (!turn.Server.Sessions.HasRoomFor(key.Player))
        {
            var idleSession = FindIdleSession(newcomer: player) ?? throw new Refusal(Refusal.ServerFull);
            turn.Transaction.RunAfterCommit(idleSession.Close);
        }

        turn.Transaction.RequesterKey = key; // the session gets it when the changes are saved
        return player;
    }

    /// <summary>
    /// Finds the session to close when the server is full: that of the idle player with the least experience. A player
    /// without any experience is treated as idle after a minute, or at once if the newcomer has experience. Null if
    /// nobody is idle.
    /// </summary>
    static Session? FindIdleSession(Turn newcomer)
    {
        return newcomer
            .Server.Sessions.IdleSessions.Where(session =>
                newcomer.Now - session.LastActionTime >= GetMaxIdleTime(session)
            )
            .MinBy(GetExperience);

        int GetExperience(Session session) => newcomer.ForPlayer(session.Key.Player).Account.Info.Exp;

        TimeSpan GetMaxIdleTime(Session session)
        {
            if (GetExperience(session) > 0)
                return MaxIdleTime;
            return newcomer.Account.Info.Exp > 0 ? TimeSpan.Zero : NewcomerIdleTime;
        }
    }

    static string ComputeHash(string key) => Convert.ToHexString(Accounts.Hash(key));
}

sealed class BattleKey
{
    public string? Hash;
    public long Expires;
}
