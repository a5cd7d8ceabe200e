namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// How a connection becomes a player's. Each way returns his turn, and holds only if that turn is not refused.
/// </summary>
public static class Authentication
{
    static readonly TimeSpan KeyLifetime = TimeSpan.FromMinutes(5);
    static readonly TimeSpan MaxIdleTime = TimeSpan.FromMinutes(5);
    static readonly TimeSpan NewcomerIdleTime = TimeSpan.FromMinutes(1);

    /// <summary>
    /// Gives the connection to the holder of a token. Wherever else he is signed in, he is signed out.
    /// </summary>
    public static Turn SignIn(this Turn turn, string token, string? device)
    {
        var player = turn.ForPlayer(turn.Server.Tokens.Authenticate(token, device));
        if (player.Account.IsNew && turn.Server.Accounts.IsFull)
            turn.DeleteIdleAccount();
        return turn.AssignSession(new(player.Account.Id));
    }

    /// <summary>Whoever has come in once and got nowhere makes room for somebody who may.</summary>
    static void DeleteIdleAccount(this Turn turn)
    {
        int idler = turn.Server.Accounts.GetIdlePlayers().Find(player => !turn.Server.Sessions.IsPlaying(player));
        turn.Require(idler != 0, Refusal.ServerFull);
        turn.ForPlayer(idler).Vanish();
    }

    /// <summary>
    /// A key with which the player can open the socket of a battle, once and soon. It takes the place of any earlier
    /// one.
    /// </summary>
    public static string IssueBattleKey(this Turn turn)
    {
        string key = RandomNumberGenerator.GetHexString(32);
        turn.Account.BattleKey.Hash = ComputeHash(key);
        turn.Account.BattleKey.Expires = (turn.Now + KeyLifetime).ToUnixTimeSeconds();
        return key;
    }

    /// <summary>
    /// Makes the connection the player's second one, over which he hears of his battle. The first one stays.
    /// </summary>
    public static Turn EnterBattle(this Turn turn, int player, string key)
    {
        const string wrong = "error_battle_key";
        turn.Require(turn.Account == null && turn.Server.Accounts.Exists(player), wrong);
        var issued = turn.ForPlayer(player).Account.BattleKey;
        turn.Require(issued.Hash == ComputeHash(key) && turn.UnixNow <= issued.Expires, wrong);
        issued.Hash = null;
        return turn.AssignSession(new(player, IsForBattle: true));
    }

    static Turn AssignSession(this Turn turn, SessionKey key)
    {
        var player = turn.ForPlayer(key.Player);
        if (!turn.Server.Sessions.HasRoomFor(key.Player))
        {
            var idler = player.FindIdleSession() ?? throw new Refusal(Refusal.ServerFull);
            turn.Transaction.RunAfterCommit(idler.Close);
        }
        turn.Transaction.SessionKey = key;
        return player;
    }

    /// <summary>
    /// Whoever has played least of those who are not playing; null if all are. Somebody who has never played gives way
    /// to a player at once, and to another newcomer if he does not begin.
    /// </summary>
    static Session? FindIdleSession(this Turn newcomer)
    {
        return newcomer
            .Server.Sessions.IdleSessions.Where(session => newcomer.Now - session.LastPlayed >= PatienceWith(session))
            .MinBy(Experience);

        int Experience(Session session) => newcomer.ForPlayer(session.Key.Player).Account.Info.Exp;

        TimeSpan PatienceWith(Session session)
        {
            if (Experience(session) > 0)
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
