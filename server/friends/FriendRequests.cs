namespace Korvo.LocalServer;

/// <summary>Requests to find other players, and to add, remove and block them.</summary>
static class FriendRequests
{
    /// <summary>How many open requests a player can have received. Further ones are refused.</summary>
    const int MostReceived = 200;

    const int MostFound = 30;
    const int LongestSearch = 64;

    [View(RemoteEventName.friends)]
    internal static FriendsData Show(Turn turn) => Show(turn, turn.Account.Circle.Friends);

    static FriendsData Show(Turn turn, IEnumerable<int> friends)
    {
        var circle = turn.Account.Circle;
        var limits = turn.Content.Rules.Friends;
        return new()
        {
            ActiveFriends = Describe(turn, friends),
            SentRequests = Describe(turn, circle.Sent),
            ReceivedRequests = Describe(turn, circle.Received),
            BlockedFriends = Describe(turn, circle.Blocked),
            ActiveFriendsLimit = limits.Friends,
            SentRequestsLimit = limits.Requests,
            BlockedFriendsLimit = limits.Blocked,
        };
    }

    static List<FriendData> Describe(Turn turn, IEnumerable<int> players) =>
        [.. players.Select(turn.ForPlayer).Select(other => Describe(turn, other))];

    static FriendData Describe(Turn turn, Turn other) =>
        new()
        {
            FriendId = other.Account.Id,
            Name = other.Account.Info.Name,
            Avatar = other.Account.Info.Avatar,
            Border = other.Account.Info.Frame,
            Online = other.IsAround(),
            SquadRating = other.Account.SquadPower,
            PlatformLevel = other.Account.Level,
            PvpTier = other.Account.Standing.League,
            PvpRating = (float)other.Account.Standing.Rating,
            CanHaveDuel = turn.CanDuel(other),
            ClanShortInfo = other.Clan()?.ShortInfoFor(turn),
        };

    /// <summary>Sends a friend request and unblocks the player. If he has sent one too, they become friends.</summary>
    [Request(RemoteEventName.friends_add, ReachesOthers = true)]
    static void Ask(Turn turn, FriendsClientRequestModel request)
    {
        var other = Other(turn, request);
        var own = turn.Account.Circle;
        var id = turn.Account.Id;
        turn.Require(!own.Friends.Contains(request.FriendId), "error_friend_already");
        turn.Require(!own.Sent.Contains(request.FriendId), "error_friend_asked");
        if (own.Blocked.Remove(request.FriendId))
            other.Account.Circle.BlockedBy.Remove(id);
        if (own.Received.Contains(request.FriendId))
        {
            Befriend(turn, other);
            return;
        }
        turn.Require(own.Sent.Count < turn.Content.Rules.Friends.Requests, "error_sent_requests_limit_reached");
        turn.Require(
            !other.HasBlocked(id) && other.Account.Circle.Received.Count < MostReceived,
            "error_friend_unwilling"
        );
        own.Sent.Add(request.FriendId);
        other.Account.Circle.Received.Add(id);
        Circles.ShowBoth(turn, other);
        other.Announce(new FriendshipAsked(id));
    }

    [Request(RemoteEventName.friends_accept, ReachesOthers = true)]
    static void Accept(Turn turn, FriendsClientRequestModel request) => Befriend(turn, Asker(turn, request));

    /// <summary>Accepts the received requests, oldest first, until the list of friends is full.</summary>
    [Request(RemoteEventName.friends_accept_all, ReachesOthers = true)]
    static void AcceptAll(Turn turn, SimpleStringDto request)
    {
        var waiting = turn.Account.Circle.Received.Select(turn.ForPlayer).ToList();
        var welcome = waiting
            .Where(HasRoom)
            .Take(turn.Content.Rules.Friends.Friends - turn.Account.Circle.Friends.Count)
            .ToList();
        turn.Require(waiting.Count > 0, "error_friend_none_waits");
        turn.Require(welcome.Count > 0, HasRoom(turn) ? "error_friend_has_too_many" : "error_friend_limit_reached");
        welcome.ForEach(other => Befriend(turn, other));
    }

    static void Befriend(Turn turn, Turn other)
    {
        turn.Require(HasRoom(turn), "error_friend_limit_reached");
        turn.Require(HasRoom(other), "error_friend_has_too_many");
        Circles.Part(turn, other);
        turn.Account.Circle.Friends.Add(other.Account.Id);
        other.Account.Circle.Friends.Add(turn.Account.Id);
        turn.Announce(new FriendFound(other.Account.Id));
        other.Announce(new FriendFound(turn.Account.Id));
    }

    static bool HasRoom(Turn turn) => turn.Account.Circle.Friends.Count < turn.Content.Rules.Friends.Friends;

    [Request(RemoteEventName.friends_reject, ReachesOthers = true)]
    static void Reject(Turn turn, FriendsClientRequestModel request) => Circles.Part(turn, Asker(turn, request));

    [Request(RemoteEventName.friends_reject_all, ReachesOthers = true)]
    static void RejectAll(Turn turn, SimpleStringDto request) =>
        turn.Account.Circle.Received.ToList().ForEach(id => Circles.Part(turn, turn.ForPlayer(id)));

    [Request(RemoteEventName.friends_cancel, ReachesOthers = true)]
    static void TakeBack(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(turn.Account.Circle.Sent.Contains(request.FriendId), "error_friend_request_gone");
        Circles.Part(turn, turn.ForPlayer(request.FriendId));
    }

    [Request(RemoteEventName.friends_cancel_all, ReachesOthers = true)]
    static void TakeAllBack(Turn turn, SimpleStringDto request) =>
        turn.Account.Circle.Sent.ToList().ForEach(id => Circles.Part(turn, turn.ForPlayer(id)));

    [Request(RemoteEventName.friends_delete, ReachesOthers = true)]
    static void Leave(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(turn.IsFriendOf(request.FriendId), "error_friend_gone");
        Circles.Part(turn, turn.ForPlayer(request.FriendId));
    }

    [Request(RemoteEventName.friends_block, ReachesOthers = true)]
    static void Block(Turn turn, FriendsClientRequestModel request)
    {
        var other = Other(turn, request);
        if (turn.HasBlocked(request.FriendId))
            return;
        turn.Require(
            turn.Account.Circle.Blocked.Count < turn.Content.Rules.Friends.Blocked,
            "error_blocked_limit_reached"
        );
        Circles.Part(turn, other);
        turn.Account.Circle.Blocked.Add(request.FriendId);
        other.Account.Circle.BlockedBy.Add(turn.Account.Id);
    }

    /// <summary>Finds players by a part of their name, except those who have blocked this player.</summary>
    [Request(RemoteEventName.friends_search, ReachesOthers = true)]
    static FriendsSearchClientResponse Search(Turn turn, FriendsSearchClientRequest request)
    {
        string name = ChatText.GetComparisonKey(request.Name);
        turn.Require(name.Length is > 0 and <= LongestSearch);
        turn.Neighbours();
        var hidden = turn.Account.Circle.BlockedBy.Append(turn.Account.Id).ToHashSet();
        var found = turn.GetRecords<PlayerName>()
            .FindByIdPart(name, MostFound + hidden.Count)
            .Select(known => known.Player);
        return new() { Players = Describe(turn, found.Where(player => !hidden.Contains(player)).Take(MostFound)) };
    }

    static Turn Other(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(request.FriendId != turn.Account.Id, "error_friend_oneself");
        return turn.ForPlayer(request.FriendId);
    }

    static Turn Asker(Turn turn, FriendsClientRequestModel request)
    {
        turn.Require(turn.Account.Circle.Received.Contains(request.FriendId), "error_friend_request_gone");
        return turn.ForPlayer(request.FriendId);
    }

    /// <summary>
    /// Removes friends from the clients' lists and adds them again. Only then do clients update whether a friend can be
    /// challenged to a duel.
    /// </summary>
    [EventHandler]
    static void Reopen(Turn turn, ArenaOpened opened)
    {
        if (turn.Account.Circle.Friends is not [_, ..] friends)
            return;
        Reopen(turn, []);
        foreach (int id in friends)
            Reopen(
                turn.ForPlayer(id),
                turn.ForPlayer(id).Account.Circle.Friends.Where(other => other != turn.Account.Id)
            );
    }

    static void Reopen(Turn turn, IEnumerable<int> others)
    {
        turn.Push(RemoteEventName.friends, Show(turn, others));
        turn.Push(RemoteEventName.friends, Show(turn));
    }

    [EventHandler]
    static void Come(Turn turn, PlayerArrived arrived) => ShowAnew(turn);

    [EventHandler]
    static void Go(Turn turn, PlayerLeft departed) => ShowAnew(turn);

    [EventHandler]
    static void Change(Turn turn, SeenOtherwise seen) => ShowAnew(turn);

    /// <summary>The level is not part of <see cref="PublicProfileChanged"/>, but lists of friends show it.</summary>
    [EventHandler]
    static void Rise(Turn turn, LevelReached reached) => ShowAnew(turn);

    /// <summary>Sends the player's data to his friends, and to players with an open request from or to him.</summary>
    static void ShowAnew(Turn turn)
    {
        var circle = turn.Account.Circle;
        foreach (int id in circle.Friends.Where(turn.Server.Sessions.IsPlaying))
        {
            var friend = turn.ForPlayer(id);
            friend.Push(RemoteEventName.friends, new FriendsData { ChangedFriends = [Describe(friend, turn)] });
        }
        foreach (int id in circle.Sent.Concat(circle.Received).Where(turn.Server.Sessions.IsPlaying))
            turn.ForPlayer(id).Refresh(RemoteEventName.friends);
    }

    [EventHandler]
    static void Vanish(Turn turn, AccountDeleted deleted)
    {
        var circle = turn.Account.Circle;
        foreach (int other in circle.Friends.Concat(circle.Sent).Concat(circle.Received).ToList())
            Circles.Part(turn, turn.ForPlayer(other));
        circle.BlockedBy.ForEach(other => turn.ForPlayer(other).Account.Circle.Blocked.Remove(turn.Account.Id));
        circle.Blocked.ForEach(other => turn.ForPlayer(other).Account.Circle.BlockedBy.Remove(turn.Account.Id));
    }
}

/// <summary>Another player has sent this one a friend request.</summary>
public sealed record FriendshipAsked(int By) : DomainEvent;

public sealed record FriendFound(int Friend) : DomainEvent;
