/*
 * Fills the player's friend list up to the limit and then measures the friends screen and two
 * windows about another player. The friends are made in a server turn, and the last one added is
 * remembered as the player whom the windows show. That id reaches the windows through the cache.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Measures the friends screen, with as many friends as possible, and the windows about another player.
/// </summary>
static class FriendBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        // Set by the loop below, so at least one stranger has to be added for it to name a real
        // player.
        int friend = 0;
        pair.RunTurn(turn =>
        {
            // The number is fixed before the loop: with a limit of 50 and 47 friends, three
            // strangers are taken.
            var strangers = turn.GetNeighbours()
                .Where(id => !turn.IsFriendOf(id))
                .Take(turn.Content.Tables.Friends.Friends - turn.Account.FriendLists.Friends.Count);
            foreach (int id in strangers)
            {
                // The stranger has to ask first, as the player's request after it accepts an
                // invitation.
                turn.ForPlayer(id)
                    .ExecuteRequest(
                        RemoteEventName.friends_add,
                        new FriendsClientRequestModel { FriendId = turn.Account.Id }
                    );
                turn.ExecuteRequest(RemoteEventName.friends_accept, new FriendsClientRequestModel { FriendId = id });
                friend = id;
            }
        });
        var windows = new[]
        {
            ("friends", "show_friends_screen_node"),
            ("profile", "show_other_player_info"),
            ("his heroes", "show_other_player_barracks"),
        };
        foreach (var (name, message) in windows)
            game.MeasureOpening(
                name,
                () =>
                    () =>
                    {
                        // This runs inside the returned action, so filling the cache is part of
                        // what is measured, together with the message.
                        game.GetService<CacheDataController>()
                            .AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, friend);
                        game.GetService<UIMessenger>().RaiseEvent(new UIMessage(message));
                    }
            );
    }
}
