/*
 * Drives the client's friend, search and duel models in a signed-in client and checks the state
 * that they expose. Most tests push server-shaped lists in through UpdateFriends or
 * Storage.UpdateData and read the outcome back through Tabs, which flattens the tabs into one
 * string, so that a single assertion covers membership, grouping and order. Duel tests call the
 * controller behind Duels and look at the status kept by each friend's entity. The last two tests
 * send requests to the pair's server instead, and must step the pair before a reply can arrive.
 */
namespace Korvo.Tests.Social;

using Korvo.Battle;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Social;
using Korvo.Tools;

/// <summary>How the client's models represent the server's data about friends and duels.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FriendsModelTests : SignedInFixture
{
    FriendsStorage Storage => _pair.GetService<FriendsStorage>();
    FriendsDuelController Duels => _pair.GetService<FriendsDuelController>();

    const int WithoutArena = 7; // Nobody can challenge this player.
    const int Requested = 8; // The player has asked this one to be his friend.

    /// <summary>
    /// The id alone decides whether a duel is possible, so tests that need an unavailable friend
    /// must use WithoutArena.
    /// </summary>
    static FriendData CreateFriend(int id, string name = "", int power = 0, int level = 0) =>
        new()
        {
            FriendId = id,
            Name = name,
            SquadRating = power,
            PlatformLevel = level,
            CanHaveDuel = id != WithoutArena,
        };

    /// <summary>Updates the friends. There is also one sent request.</summary>
    void UpdateFriends(params FriendData[] friends) =>
        _pair
            .GetService<FriendsController>()
            .UpdateData(
                CreateLists(friends, sentRequests: [CreateFriend(Requested)], friendsLimit: 3, requestsLimit: 2)
            );

    /// <summary>
    /// Omitted lists become empty ones, which tells the storage that the list has no entries. A
    /// list that is missing from the data altogether leaves the stored one as it is.
    /// </summary>
    static FriendsData CreateLists(
        FriendData[] friends = null,
        FriendData[] sentRequests = null,
        int friendsLimit = 0,
        int requestsLimit = 0
    ) =>
        new()
        {
            ActiveFriends = [.. friends ?? []],
            SentRequests = [.. sentRequests ?? []],
            ReceivedRequests = [],
            BlockedFriends = [],
            ActiveFriendsLimit = friendsLimit,
            SentRequestsLimit = requestsLimit,
        };

    /// <summary>The players in each tab, such as "Friends 9 2 | SentRequests 8".</summary>
    string Tabs =>
        string.Join(
            " | ",
            _pair
                .GetService<TabStorage>()
                .FriendsData.Categories.Cast<FriendCategory>()
                .Select(tab => string.Join(' ', tab.FriendEntities.Select(Describe)))
        );

    /// <summary>
    /// Ids appear in the order of the group, so comparisons with this text also check sorting. A
    /// tab without groups adds nothing, but its separator remains, as in "Friends 9 2 | ".
    /// </summary>
    static string Describe(FriendCategoryWrapper group) =>
        $"{group.WrapperId} {string.Join(' ', group.FriendLists.Select(friend => friend.FriendId))}";

    /// <summary>
    /// The player must already be in Storage.Friends, and his entry must be an ActiveFriendEntity,
    /// or the lookup fails the test.
    /// </summary>
    string GetDuelStatus(int friend) =>
        ((ActiveFriendEntity)Storage.Friends.Find(other => other.FriendId == friend)).DuelStatus.Value;

    [Fact]
    public void Friends_who_stay_in_the_list_keep_their_objects_after_an_update()
    {
        UpdateFriends(CreateFriend(9, "Ann"), CreateFriend(2));
        var ann = Storage.Friends[0];

        // Ann keeps her place, too. New friends follow at the end.
        UpdateFriends(CreateFriend(4), CreateFriend(9, "Anna"), CreateFriend(3));
        // The server now lists 4 before 9 and leaves out 2. Ann is still first because known
        // friends keep their order, while 4 and 3 are appended in the server's order.
        Assert.Same(ann, Storage.Friends[0]);
        // The object is the old one, but its contents come from the new data, so views that hold
        // it see the change.
        Assert.Equal("Anna", ann.Name);

        // The server can also send single changes. Player 5 is no friend, so he is ignored.
        Storage.UpdateData(new() { ChangedFriends = [CreateFriend(9, "Anne"), CreateFriend(5)] });
        Assert.Equal("Anne", ann.Name);
        Assert.True(Storage.IsFriendListFull); // The limit of three friends still applies.
        Assert.Equal($"Friends 9 4 3 | SentRequests {Requested}", Tabs); // UpdateFriends also adds a sent request.
    }

    [Fact]
    public void The_tabs_show_friends_and_requests_without_the_player_himself()
    {
        // Signing in determines the player's id, so it has to be read here and cannot be a
        // constant.
        int ownId = _pair.GetService<Player>().ID;
        UpdateFriends(CreateFriend(9), CreateFriend(ownId), CreateFriend(2));
        Assert.Equal($"Friends 9 2 | SentRequests {Requested}", Tabs);
        // Three entries arrived for a limit of three. If the player's own entry were counted, the
        // list would be full.
        Assert.False(Storage.IsFriendListFull); // There can be three friends.

        // The update contains no friends, so they stay.
        Storage.UpdateData(new() { SentRequests = [] });
        Assert.Equal("Friends 9 2 | ", Tabs);
    }

    [Fact]
    public void The_list_of_friends_is_full_at_its_limit()
    {
        // Goes to the storage directly, which avoids the sent request that UpdateFriends would
        // add. Two of three is just below the limit.
        Storage.UpdateData(CreateLists(friends: [CreateFriend(9), CreateFriend(2)], friendsLimit: 3));
        Assert.False(Storage.IsFriendListFull);

        Storage.UpdateData(CreateLists(friends: [CreateFriend(9), CreateFriend(2), CreateFriend(3)], friendsLimit: 3));
        Assert.True(Storage.IsFriendListFull);
    }

    [Fact]
    public void The_list_of_sent_friend_requests_is_full_at_its_limit()
    {
        // One request of two leaves room, and the second one reaches the limit. The limit of
        // friends stays at zero here and must not matter.
        Storage.UpdateData(CreateLists(sentRequests: [CreateFriend(9)], requestsLimit: 2));
        Assert.False(Storage.IsFriendRequestsFull);

        Storage.UpdateData(CreateLists(sentRequests: [CreateFriend(9), CreateFriend(2)], requestsLimit: 2));
        Assert.True(Storage.IsFriendRequestsFull);
    }

    [Fact]
    public void A_search_finds_friends_first_and_nobody_twice()
    {
        // Bob does not match the search text, so he must be missing from the results although he
        // is a friend.
        UpdateFriends(CreateFriend(9, "Anna", power: 5), CreateFriend(2, "Bob"));
        Storage.SetSearchActive();
        // The search is active but has no results yet, which already counts as the empty state.
        Assert.True(Storage.IsShowEmptySearchState);

        // After the friends, the strongest players come first. If they are equally strong, the level decides.
        Storage.UpdateSearchData(
            [
                CreateFriend(6, "Joanna", power: 7, level: 1),
                CreateFriend(7, "Annabel", power: 7, level: 2),
                CreateFriend(9, "Anna"),
                CreateFriend(5, "Hanna", power: 9),
            ],
            "ANN"
        );
        // Friend 9 leads although the reply lists her third and without power. Player 5 follows
        // with power 9, then 7 before 6, because both have power 7 but levels 2 and 1. The
        // capitals in "ANN" do not prevent the match with "Anna".
        Assert.Equal($"SearchedFriends 9 5 7 6 | SentRequests {Requested}", Tabs);
        // The result is the friend's existing object, not a second one made from the reply.
        Assert.Same(Storage.Friends[0], Storage.SearchedFriends[0]);

        Storage.ResetSearch();
        Assert.Equal($"Friends 9 2 | SentRequests {Requested}", Tabs);
    }

    [Fact]
    public void A_found_player_who_becomes_a_friend_keeps_his_place_in_the_search_results()
    {
        UpdateFriends();
        Storage.SetSearchActive();
        Storage.UpdateSearchData([CreateFriend(5, "Hanna", power: 9), CreateFriend(6, "Joanna", power: 7)], "ann");
        Assert.Equal($"SearchedFriends 5 6 | SentRequests {Requested}", Tabs);

        // Joanna becomes a friend while the search is open. A new search would put her first, but
        // the visible results must not jump, so she stays second.
        UpdateFriends(CreateFriend(6, "Joanna"));
        Assert.Equal($"SearchedFriends 5 6 | SentRequests {Requested}", Tabs);
        Assert.Same(Storage.Friends.Single(), Storage.SearchedFriends[1]); // So she has the buttons of a friend.

        Storage.ResetSearch();
        Assert.Equal($"Friends 6 | SentRequests {Requested}", Tabs);
    }

    [Fact]
    public void A_duel_challenge_marks_all_available_friends_as_busy_until_it_ends()
    {
        UpdateFriends(CreateFriend(9), CreateFriend(2), CreateFriend(WithoutArena));
        // The challenge ends a day from now, so it cannot run out during the test. The id "b1" is
        // what CompleteDuel needs later.
        Duels.DuelInvite("b1", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 9);
        Assert.Equal("Initiator", GetDuelStatus(9));
        Assert.Equal("Busy", GetDuelStatus(2));
        // A friend who cannot have duels stays NotAvailable. Busy must not hide that, nor may the
        // end of the duel make him Available.
        Assert.Equal("NotAvailable", GetDuelStatus(WithoutArena));
        Assert.False(Duels.IsCanSendDuelInvite);

        Duels.CompleteDuel("b1");
        Duels.CompleteDuel("b1"); // A second report changes nothing.
        Assert.Equal("Available", GetDuelStatus(9));
        Assert.Equal("Available", GetDuelStatus(2));
        Assert.Equal("NotAvailable", GetDuelStatus(WithoutArena));
    }

    [Fact]
    public void A_challenge_expires_by_the_servers_clock()
    {
        UpdateFriends(CreateFriend(9));
        TimerController.TimeOffsetInSeconds = 600; // This device's clock is fast.
        // The challenge ends 60 seconds after the server's time. Measured by the fast clock of the
        // device, it would have ended 540 seconds ago. The range below leaves five seconds for the
        // test itself.
        long serverTime = TimeTools.Now.ToUnixTimeSeconds() - 600;
        Duels.DuelInvite("b1", serverTime + 60, initiator: 9);
        Assert.InRange(Duels.GetLastDuelData().RemainingDuration, 55, 60);
    }

    [Fact]
    public void A_challenge_does_not_change_the_name_of_a_rated_opponent()
    {
        UpdateFriends(CreateFriend(9, "Anna"));
        var matchmaking = _pair.GetService<PvPMatchmakingModel>();
        // The opponent must be known before the challenge arrives, because the test is whether
        // Anna's challenge overwrites Bob's name.
        matchmaking.EnemyFounded(id: 7, "Bob", level: 1, power: 1, rating: 1, tierId: "", timeToStart: 8);
        Duels.DuelInvite("b1", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 9);
        Assert.Equal("Bob", matchmaking.EnemyName.Value);
    }

    [Fact]
    public void A_reply_to_a_cleared_search_does_not_add_strangers_to_the_friends()
    {
        UpdateFriends();
        var friends = _pair.GetService<FriendsController>();
        // This first search proves that "ash" finds somebody within 20 steps. Without it, the
        // empty result at the end could simply mean that nobody matches.
        friends.SearchFriends(callback: null, "ash");
        _pair.Step(20);
        Assert.NotEmpty(Storage.SearchedFriends);

        friends.SearchFriends(callback: null, "ash");
        // The search is cleared before the pair steps, so the reply arrives when nobody waits for
        // it any more.
        Storage.ResetSearch();
        _pair.Step(20);
        Assert.Empty(Storage.SearchedFriends);
    }

    [Fact]
    public void Each_request_gets_its_own_result()
    {
        var results = new List<string>();
        // The failure is tied to friends_delete, so it hits the second call below. Both requests
        // are sent before the pair steps, which would reveal callbacks that receive each other's
        // results.
        _pair.Server.Game.FailNextRequest(RemoteEventName.friends_delete, "error_friend_gone");
        _pair.GetService<FriendsController>().RejectAll(result => results.Add("first " + result));
        _pair.GetService<FriendsController>().DeleteFriendRequest(5, result => results.Add("second " + result));
        _pair.Step(20);
        Assert.Equal(["first ok", "second error_friend_gone"], results);
    }
}
