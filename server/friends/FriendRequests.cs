/*
 * Handles all that a player can do with his lists of friends, requests and blocks, and keeps other
 * clients up to date when he changes. Each relation is stored twice, once with each player:
 * Friends mirrors Friends, Sent mirrors Received, and Blocked mirrors BlockedBy, so every change
 * must touch both accounts. The request handlers first check the lists and limits, then make
 * friends through AddFriend or end a relation through FriendListRules.EndRelationship. The event
 * handlers at the end send the player's new data to those who have him in their lists, and clear
 * his id from the lists of others when his account is deleted.
 */
namespace Korvo.LocalServer;

/// <summary>Requests to find other players, and to add, remove and block them.</summary>
static class FriendRequests
{
    /// <summary>How many open requests a player can have received. Further ones are refused.</summary>
    const int MaxReceivedRequests = 200;

    const int MaxResults = 30;
    const int MaxSearchLength = 64;

    /// <summary>
    /// Builds new lists from the stored ids on each call. SendAsNewFriends relies on this when it
    /// removes entries from the result, which leaves the stored friendships alone.
    /// </summary>
    [View(RemoteEventName.friends)]
    internal static FriendsData GetFriends(Turn turn)
    {
        var lists = turn.Account.FriendLists;
        var limits = turn.Content.Tables.Friends;
        return new()
        {
            ActiveFriends = CreateFriendList(turn, lists.Friends),
            SentRequests = CreateFriendList(turn, lists.Sent),
            ReceivedRequests = CreateFriendList(turn, lists.Received),
            BlockedFriends = CreateFriendList(turn, lists.Blocked),
            ActiveFriendsLimit = limits.Friends,
            SentRequestsLimit = limits.Requests,
            BlockedFriendsLimit = limits.Blocked,
        };
    }

    static List<FriendData> CreateFriendList(Turn turn, IEnumerable<int> players) =>
        [.. players.Select(turn.ForPlayer).Select(other => CreateFriendData(turn, other))];

    /// <summary>
    /// Describes the other player as the player of the first turn sees him. The order of the
    /// arguments matters, because the clan info is created for the viewer. CanHaveDuel only tells
    /// that the arena is open to both; whether the other one is online and free is checked when a
    /// duel is proposed.
    /// </summary>
    static FriendData CreateFriendData(Turn turn, Turn other) =>
        new()
        {
            FriendId = other.Account.Id,
            Name = other.Account.Info.Name,
            Avatar = other.Account.Info.Avatar,
            Border = other.Account.Info.Frame,
            Online = other.IsOnline(),
            SquadRating = other.Account.SquadPower,
            PlatformLevel = other.Account.Level,
            PvpTier = other.Account.Standing.League,
            PvpRating = (float)other.Account.Standing.Rating,
            CanHaveDuel = turn.CanDuel(other),
            ClanShortInfo = other.FindClan()?.CreateShortInfo(turn),
        };

    /// <summary>Sends a friend request and unblocks the player. If both have sent one, they become friends.</summary>
    [Request(RemoteEventName.friends_add, ChangesOtherPlayers = true)]
    static void SendFriendRequest(Turn turn, FriendsClientRequestModel request)
    {
        var other = GetOtherPlayer(turn, request);
        int otherId = other.Account.Id;
        int ownId = turn.Account.Id;
        var own = turn.Account.FriendLists;
        // Together with the step for a received request below, these checks keep an id from
        // standing in more than one of Friends, Sent and Received.
        turn.Require(!own.Friends.Contains(otherId), "error_friend_already");
        turn.Require(!own.Sent.Contains(otherId), "error_friend_asked");

        own.Blocked.Remove(otherId);
        other.Account.FriendLists.BlockedBy.Remove(ownId);
        // The other one has already asked, so no new request is stored and the limits for requests
        // do not apply. AddFriend still checks that both have room for a friend. A block by the
        // other one need not be checked here, as BlockPlayer removes open requests on both sides.
        if (own.Received.Contains(otherId))
        {
            AddFriend(turn, other);
            return;
        }

        turn.Require(own.Sent.Count < turn.Content.Tables.Friends.Requests, "error_sent_requests_limit_reached");
        turn.Require(!other.HasBlocked(ownId), "error_friend_unwilling");
        // A full list gives the same error as a block, so the sender cannot tell which of the two
        // it was.
        turn.Require(other.Account.FriendLists.Received.Count < MaxReceivedRequests, "error_friend_unwilling");
        own.Sent.Add(otherId);
        other.Account.FriendLists.Received.Add(ownId);
        FriendListRules.RefreshFriends(turn, other);
        other.Publish(new FriendshipRequested(ownId));
    }

    [Request(RemoteEventName.friends_accept, ChangesOtherPlayers = true)]
    static void AcceptRequest(Turn turn, FriendsClientRequestModel request) =>
        AddFriend(turn, GetRequester(turn, request));

    /// <summary>Accepts the received requests, oldest first, until the list of friends is full.</summary>
    [Request(RemoteEventName.friends_accept_all, ChangesOtherPlayers = true)]
    static void AcceptAllRequests(Turn turn, SimpleStringDto request)
    {
        // Copied to a list, because AddFriend removes each accepted request from Received.
        var requesters = turn.Account.FriendLists.Received.Select(turn.ForPlayer).ToList();
        turn.Require(requesters.Count > 0, "error_friend_none_waits");
        turn.Require(HasRoomForFriend(turn), "error_friend_limit_reached");

        int freePlaces = turn.Content.Tables.Friends.Friends - turn.Account.FriendLists.Friends.Count;
        // Requesters without room are left out before the free places are given away, so they use
        // none up. With a limit of 50 and 48 friends there are 2 places: if A is full and B, C and
        // D have room, B and C are accepted, and the requests of A and D stay open.
        var accepted = requesters.Where(HasRoomForFriend).Take(freePlaces).ToList();
        // At least one place is free at this point, so an empty result means that every requester
        // has a full list.
        turn.Require(accepted.Count > 0, "error_friend_has_too_many");
        accepted.ForEach(other => AddFriend(turn, other));
    }

    /// <summary>
    /// Makes two players friends, for a single acceptance, for each one in AcceptAllRequests, and
    /// when both have asked each other. Both limits are checked before any list changes, so a
    /// refusal leaves no friendship on one side only.
    /// </summary>
    static void AddFriend(Turn turn, Turn other)
    {
        turn.Require(HasRoomForFriend(turn), "error_friend_limit_reached");
        turn.Require(HasRoomForFriend(other), "error_friend_has_too_many");

        // EndRelationship would be wrong here, as it also cancels duel offers, which clan members
        // can have before they become friends.
        FriendListRules.RemoveFromLists(turn, other); // removes the request that was accepted
        turn.Account.FriendLists.Friends.Add(other.Account.Id);
        other.Account.FriendLists.Friends.Add(turn.Account.Id);
        FriendListRules.RefreshFriends(turn, other);
        turn.Publish(new FriendAdded(other.Account.Id));
        other.Publish(new FriendAdded(turn.Account.Id));
    }

    static bool HasRoomForFriend(Turn turn) =>
        turn.Account.FriendLists.Friends.Count < turn.Content.Tables.Friends.Friends;

    [Request(RemoteEventName.friends_reject, ChangesOtherPlayers = true)]
    static void RejectRequest(Turn turn, FriendsClientRequestModel request) =>
        FriendListRules.EndRelationship(turn, GetRequester(turn, request));

    /// <summary>
    /// The ids are copied first, because EndRelationship removes them from Received. Without open
    /// requests this does nothing, whereas AcceptAllRequests refuses.
    /// </summary>
    [Request(RemoteEventName.friends_reject_all, ChangesOtherPlayers = true)]
    static void RejectAllRequests(Turn turn, SimpleStringDto request) =>
        turn
            .Account.FriendLists.Received.ToList()
            .ForEach(id => FriendListRules.EndRelationship(turn, turn.ForPlayer(id)));

    [Request(RemoteEventName.friends_cancel, ChangesOtherPlayers = true)]
    static void CancelRequest(Turn turn, FriendsClientRequestModel request)
    {
        // This check is essential, because EndRelationship removes the other player from all three
        // lists. Without it, cancelling with the id of a friend would end the friendship.
        turn.Require(turn.Account.FriendLists.Sent.Contains(request.FriendId), "error_friend_request_gone");
        FriendListRules.EndRelationship(turn, turn.ForPlayer(request.FriendId));
    }

    [Request(RemoteEventName.friends_cancel_all, ChangesOtherPlayers = true)]
    static void CancelAllRequests(Turn turn, SimpleStringDto request) =>
        turn.Account.FriendLists.Sent.ToList().ForEach(id => FriendListRules.EndRelationship(turn, turn.ForPlayer(id)));

    [Request(RemoteEventName.friends_delete, ChangesOtherPlayers = true)]
    static void RemoveFriend(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(turn.IsFriendOf(request.FriendId), "error_friend_gone");
        FriendListRules.EndRelationship(turn, turn.ForPlayer(request.FriendId));
    }

    [Request(RemoteEventName.friends_block, ChangesOtherPlayers = true)]
    static void BlockPlayer(Turn turn, FriendsClientRequestModel request)
    {
        var other = GetOtherPlayer(turn, request);
        // Blocking someone again is accepted without an error. Returning here keeps the id from
        // being listed twice and lets the request pass even when the list of blocks is full.
        if (turn.HasBlocked(request.FriendId))
            return;
        turn.Require(
            turn.Account.FriendLists.Blocked.Count < turn.Content.Tables.Friends.Blocked,
            "error_blocked_limit_reached"
        );
        FriendListRules.EndRelationship(turn, other);
        turn.Account.FriendLists.Blocked.Add(request.FriendId);
        // SearchPlayers reads this list to hide the blocker from the blocked player, and
        // OnAccountDeleted uses it to find the blocks to remove.
        other.Account.FriendLists.BlockedBy.Add(turn.Account.Id);
    }

    /// <summary>Finds players by a part of their name, except those who have blocked this player.</summary>
    [Request(RemoteEventName.friends_search, ChangesOtherPlayers = true)]
    static FriendsSearchClientResponse SearchPlayers(Turn turn, FriendsSearchClientRequest request)
    {
        string name = ChatText.GetComparisonKey(request.Name);
        // The limit applies to the simplified name, not to the text as typed.
        turn.Require(name.Length is > 0 and <= MaxSearchLength);
        turn.CreateMissingNeighbours();

        // The ids of these records are the simplified names.
        var hiddenIds = turn.Account.FriendLists.BlockedBy.Append(turn.Account.Id).ToHashSet();
        // Asks for as many extra names as there are hidden players, so that dropping those cannot
        // shorten the result. With two blockers and the player himself, 33 names are fetched, and
        // 30 remain even if all three are among them.
        var foundIds = turn.GetRecords<PlayerName>()
            .FindByIdPart(name, MaxResults + hiddenIds.Count)
            .Select(found => found.Player)
            .Where(id => !hiddenIds.Contains(id))
            .Take(MaxResults);
        return new() { Players = CreateFriendList(turn, foundIds) };
    }

    static Turn GetOtherPlayer(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(request.FriendId != turn.Account.Id, "error_friend_oneself");
        return turn.ForPlayer(request.FriendId);
    }

    /// <summary>
    /// Finds the sender of a received request. The check keeps AcceptRequest from making friends
    /// with someone who has not asked, and RejectRequest from ending an existing friendship.
    /// </summary>
    static Turn GetRequester(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(turn.Account.FriendLists.Received.Contains(request.FriendId), "error_friend_request_gone");
        return turn.ForPlayer(request.FriendId);
    }

    /// <summary>Shows the player and his friends that they can now challenge each other to duels.</summary>
    [EventHandler]
    static void OnArenaOpened(Turn turn, ArenaOpened opened)
    {
        var friendIds = turn.Account.FriendLists.Friends;
        if (friendIds.Count == 0)
            return;

        // The player gets all his friends as new, but each friend gets only this player as new. If
        // his friends are 5 and 9, he is sent an empty list and then both, while 5 is sent his own
        // list without the player and then with him.
        SendAsNewFriends(turn, friendIds);
        foreach (int id in friendIds)
            SendAsNewFriends(turn.ForPlayer(id), [turn.Account.Id]);
    }

    /// <summary>
    /// Sends the player his list of friends, first without these and then with them. His client only checks whether a
    /// duel with a friend is possible when the friend is added to the list. The friendships stay as they are.
    /// </summary>
    static void SendAsNewFriends(Turn turn, List<int> friendIds)
    {
        var withoutFriends = GetFriends(turn);
        withoutFriends.ActiveFriends.RemoveAll(friend => friendIds.Contains(friend.FriendId));
        turn.Push(RemoteEventName.friends, withoutFriends);
        // The data must be created again, because the entries were removed from the first object.
        turn.Push(RemoteEventName.friends, GetFriends(turn));
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => NotifyFriends(turn);

    [EventHandler]
    static void OnPlayerDisconnected(Turn turn, PlayerDisconnected disconnected) => NotifyFriends(turn);

    [EventHandler]
    static void OnProfileChanged(Turn turn, PublicProfileChanged changed) => NotifyFriends(turn);

    /// <summary>The level is not part of <see cref="PublicProfileChanged"/>, but lists of friends show it.</summary>
    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached reached) => NotifyFriends(turn);

    /// <summary>Sends the player's data to his friends, and to players with an open request from or to him.</summary>
    static void NotifyFriends(Turn turn)
    {
        var lists = turn.Account.FriendLists;
        foreach (int id in lists.Friends.Where(turn.Server.Sessions.IsConnected))
        {
            var friend = turn.ForPlayer(id);
            // Here the friend is the viewer and the player of this turn is the one shown, so the
            // turns are passed the other way round. Only the changed entry is filled in, not the
            // whole list.
            friend.Push(RemoteEventName.friends, new FriendsData { ChangedFriends = [CreateFriendData(friend, turn)] });
        }

        // A client can update single friends, but not single requests.
        foreach (int id in lists.Sent.Concat(lists.Received).Where(turn.Server.Sessions.IsConnected))
            turn.ForPlayer(id).Refresh(RemoteEventName.friends);
    }

    [EventHandler]
    static void OnAccountDeleted(Turn turn, AccountDeleted deleted)
    {
        var lists = turn.Account.FriendLists;
        // The ids are copied, because EndRelationship changes the lists that are being read.
        foreach (int other in lists.Friends.Concat(lists.Sent).Concat(lists.Received).ToList())
            FriendListRules.EndRelationship(turn, turn.ForPlayer(other));
        // EndRelationship does not touch blocks, so both directions are cleared here. These loops
        // need no copy, as they change only the lists of the other players.
        lists.BlockedBy.ForEach(other => turn.ForPlayer(other).Account.FriendLists.Blocked.Remove(turn.Account.Id));
        lists.Blocked.ForEach(other => turn.ForPlayer(other).Account.FriendLists.BlockedBy.Remove(turn.Account.Id));
    }
}

/// <summary>Another player has sent this one a friend request.</summary>
public sealed record FriendshipRequested(int By) : DomainEvent;

/// <summary>
/// Published once for each of the two new friends, with the id of the other one, so that the
/// handler in Statistics refreshes the achievements of both.
/// </summary>
public sealed record FriendAdded(int Friend) : DomainEvent;
