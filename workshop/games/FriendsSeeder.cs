namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>In the late game, some bots are the player's friends, and others have sent him a request.</summary>
sealed class FriendsSeeder : ISeeder
{
    /// <summary>After the player has got his name and level, which the friends see.</summary>
    public int Order => 60;

    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        var neighbours = turn.GetNeighbours();
        foreach (int friend in new[] { 96, 81, 70, 52, 33 }.Select(number => neighbours[number]))
        {
            turn.ForPlayer(friend).ExecuteRequest(RemoteEventName.friends_add, CreateRequest(turn.Account.Id));
            turn.ExecuteRequest(RemoteEventName.friends_accept, CreateRequest(friend));
        }
        foreach (int number in new[] { 88, 75, 61 })
            turn.ForPlayer(neighbours[number])
                .ExecuteRequest(RemoteEventName.friends_add, CreateRequest(turn.Account.Id));

        static FriendsClientRequestModel CreateRequest(int player) => new() { FriendId = player };
    }
}
