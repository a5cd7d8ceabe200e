namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// In the late game some of the neighbours are friends, some would like to be, and one has not answered yet.
/// </summary>
sealed class FriendsChapter : IChapter
{
    /// <summary>The player has a name and a level by then, to be known by.</summary>
    public int Order => 60;

    public void Middle(Turn turn) { }

    public void Late(Turn turn)
    {
        var neighbours = turn.Neighbours();
        foreach (int friend in new[] { 96, 81, 70, 52, 33 }.Select(number => neighbours[number]))
        {
            turn.With(friend).Ask(RemoteEventName.friends_add, To(turn.Account.Id));
            turn.Ask(RemoteEventName.friends_accept, To(friend));
        }
        foreach (int number in new[] { 88, 75, 61 })
            turn.With(neighbours[number]).Ask(RemoteEventName.friends_add, To(turn.Account.Id));

        static FriendsClientRequestModel To(int player) => new() { FriendId = player };
    }
}
