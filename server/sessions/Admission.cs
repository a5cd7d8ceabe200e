namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// How a connection becomes a player's. Each way returns his turn, and holds only if that turn is not refused.
/// </summary>
public static class Admission
{
    static readonly TimeSpan KeyLifetime = TimeSpan.FromMinutes(5);

    /// <summary>
    /// Gives the connection to the holder of a token. Wherever else he is signed in, he is signed out.
    /// </summary>
    public static Turn SignIn(this Turn turn, string token, string device) =>
        turn.Admit(new(turn.Server.Tokens.Admit(token, device)));

    /// <summary>
    /// A key with which the player can open the socket of a battle, once and soon. It takes the place of any earlier
    /// one.
    /// </summary>
    public static string IssueBattleKey(this Turn turn)
    {
        string key = RandomNumberGenerator.GetHexString(32);
        turn.Account.BattleKey.Hash = HashOf(key);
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
        var issued = turn.With(player).Account.BattleKey;
        turn.Require(issued.Hash == HashOf(key) && turn.UnixNow <= issued.Expires, wrong);
        issued.Hash = null;
        return turn.Admit(new(player, IsForBattle: true));
    }

    static Turn Admit(this Turn turn, Seat seat)
    {
        turn.Require(turn.Server.Sessions.HasRoomFor(seat.Player), Refusal.ServerFull);
        turn.Transaction.Seat = seat;
        return turn.With(seat.Player);
    }

    static string HashOf(string key) => Convert.ToHexString(Accounts.Hash(key));
}

sealed class BattleKey
{
    public string Hash;
    public long Expires;
}
