namespace Korvo.LocalServer;

/// <summary>
/// The others around a player, by their ids, the first ones first. What two have with each other stands in the circles
/// of both.
/// </summary>
sealed class Circle
{
    public List<int> Friends = [];
    public List<int> Sent = [];
    public List<int> Received = [];
    public List<int> Blocked = [];
    public List<int> BlockedBy = [];

    /// <summary>The neighbours who have asked him for his friendship of their own accord. Each does so once.</summary>
    public List<int> Visitors = [];
}

static class Circles
{
    /// <summary>Whether the player does not want to hear from that other one.</summary>
    public static bool HasBlocked(this Turn turn, int player) => turn.Account.Circle.Blocked.Contains(player);

    public static bool IsFriendOf(this Turn turn, int player) => turn.Account.Circle.Friends.Contains(player);

    /// <summary>
    /// Whether the player can be met now, also if he is just coming in. Each neighbour stays away one day of the week.
    /// </summary>
    public static bool IsAround(this Turn turn) =>
        turn.Account.IsBot
            ? (turn.Now.DayOfYear + turn.Account.Id) % 7 != 0
            : turn.Server.Sessions.IsPlaying(turn.Account.Id) || turn.Transaction.SessionKey.Player == turn.Account.Id;

    /// <summary>Ends whatever friendship, request or challenge there is between two, and shows it to both.</summary>
    public static void Part(Turn one, Turn other)
    {
        Forget(one.Account.Circle, other.Account.Id);
        Forget(other.Account.Circle, one.Account.Id);
        Duels.CallOff(one, other);
        ShowBoth(one, other);

        static void Forget(Circle own, int id)
        {
            own.Friends.Remove(id);
            own.Sent.Remove(id);
            own.Received.Remove(id);
        }
    }

    public static void ShowBoth(Turn one, Turn other)
    {
        one.Refresh(RemoteEventName.friends);
        other.Refresh(RemoteEventName.friends);
    }
}
