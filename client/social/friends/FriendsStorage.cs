namespace Korvo.Social;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.FriendsConst;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's friends, friend requests and blocked players, and the results of the last search.</summary>
[DataRoot("Friends")]
public sealed class FriendsStorage(
    FriendsFactory factory,
    CategoryFactory categoryFactory,
    TabStorage tabs,
    Player player,
    UIMessenger uiMessenger
)
{
    int _activeFriendsLimit;
    int _sentRequestsLimit;
    FriendCategory _friendsTab;
    FriendCategory _requestsTab;

    public List<BaseFriendEntity> Friends { get; } = [];
    public List<BaseFriendEntity> ReceivedRequests { get; } = [];
    public List<BaseFriendEntity> SentRequests { get; } = [];
    public List<BaseFriendEntity> BlockedFriends { get; } = [];
    public List<BaseFriendEntity> SearchedFriends { get; } = [];

    /// <summary>Whether the server has sent the lists.</summary>
    public bool IsFriendsAvailable { get; private set; }
    public bool IsSearchActive { get; private set; }
    public bool IsFriendListFull => Friends.Count >= _activeFriendsLimit;
    public bool IsFriendRequestsFull => SentRequests.Count >= _sentRequestsLimit;

    [Unused]
    public bool IsShowEmptySearchState => IsSearchActive && SearchedFriends.Count == 0;
    public bool IsAskedByAnybody => ReceivedRequests.Count > 0;
    public bool IsAskingAnybody => SentRequests.Count > 0;

    public void UpdateData(FriendsData data)
    {
        // The server sends either the friends that have changed, or complete lists.
        if (data.ChangedFriends != null)
        {
            foreach (var changed in data.ChangedFriends)
                Friends.Find(friend => friend.FriendId == changed.FriendId)?.Update(changed);
            RebuildTabs();
            uiMessenger.Raise(UPDATE_FRIENDS_UI);
            return;
        }

        IsFriendsAvailable = true;
        _activeFriendsLimit = data.ActiveFriendsLimit;
        _sentRequestsLimit = data.SentRequestsLimit;
        UpdateFriends(FriendType.Active, data.ActiveFriends, Friends);
        UpdateFriends(FriendType.Blocked, data.BlockedFriends, BlockedFriends);
        UpdateFriends(FriendType.Received, data.ReceivedRequests, ReceivedRequests);
        UpdateFriends(FriendType.Sent, data.SentRequests, SentRequests);
        RebuildTabs();
        uiMessenger.Raise(UPDATE_FRIENDS_UI);
    }

    // ---- the search ----

    /// <summary>
    /// Called when a search starts. The friends stay visible until the next update of the tabs, which is usually the
    /// result.
    /// </summary>
    public void SetSearchActive()
    {
        IsSearchActive = true;
        uiMessenger.Raise(UPDATE_FRIENDS_UI);
    }

    /// <summary>
    /// Updates the search results. Adds all friends with a matching name, even if the server has not sent them. The
    /// window updates itself when the search has ended.
    /// </summary>
    public void UpdateSearchData(List<FriendData> players, string searchText)
    {
        string name = ChatText.GetComparisonKey(searchText);
        var matchingFriends =
            name == ""
                ? []
                : Friends.FindAll(friend =>
                    ChatText.GetComparisonKey(friend.Name).Contains(name, StringComparison.Ordinal)
                );
        var others = (players ?? []).FindAll(found =>
            !matchingFriends.Exists(friend => friend.FriendId == found.FriendId)
        );

        // The search results share the objects of friends, so UpdateFriends must not dispose them.
        SearchedFriends.RemoveAll(found => found is ActiveFriendEntity);
        UpdateFriends(FriendType.Searched, others, SearchedFriends);
        SearchedFriends.AddRange(matchingFriends);
        SearchedFriends.Sort(); // The other lists are not sorted.
        RebuildTabs();
    }

    public void ResetSearch()
    {
        IsSearchActive = false;
        SearchedFriends.Clear();
        RebuildTabs();
        uiMessenger.Raise(UPDATE_FRIENDS_UI);
    }

    /// <summary>
    /// Updates a list. Players who are still in the list keep their objects, because widgets are bound to them.
    /// </summary>
    void UpdateFriends(FriendType type, List<FriendData> newList, List<BaseFriendEntity> list)
    {
        if (newList == null)
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Friends list is empty");
            return;
        }

        foreach (var data in newList)
        {
            if (data.FriendId == player.ID)
                continue;

            var known = list.Find(entity => entity.FriendId == data.FriendId);
            if (known != null)
            {
                known.Update(data);
                continue;
            }

            var added = factory.Create(type, data);
            list.Add(added);
            if (type == FriendType.Active)
                ReplaceInSearchResults(added);
        }

        var ids = newList.Select(data => data.FriendId).ToHashSet();
        foreach (var gone in list.FindAll(entity => !ids.Contains(entity.FriendId)))
        {
            list.Remove(gone);
            if (gone is not ActiveFriendEntity friend)
                continue;

            friend.Dispose();
            if (SearchedFriends.Contains(friend))
                ReplaceInSearchResults(factory.Create(FriendType.Searched, gone.Data));
        }
    }

    /// <summary>
    /// Replaces the object of a player in the search results. Called when the player has become a friend, or is no
    /// longer one.
    /// </summary>
    void ReplaceInSearchResults(BaseFriendEntity entity)
    {
        int index = SearchedFriends.FindIndex(found => found.FriendId == entity.FriendId);
        if (index >= 0)
            SearchedFriends[index] = entity;
    }

    /// <summary>Updates the contents of the tabs. Does not create new tabs, because the screen would flicker.</summary>
    void RebuildTabs()
    {
        _friendsTab ??= categoryFactory.CreateFriendCategory("ActiveFriends");
        _requestsTab ??= categoryFactory.CreateFriendCategory("Requests");
        _friendsTab.FriendEntities = [];
        _requestsTab.FriendEntities = [];

        if (!IsSearchActive)
            AddGroup(_friendsTab, "Friends", Friends);
        AddGroup(_friendsTab, "SearchedFriends", SearchedFriends);
        AddGroup(_requestsTab, "ReceivedRequests", ReceivedRequests);
        AddGroup(_requestsTab, "SentRequests", SentRequests);

        tabs.UpdateFriendsCategories([_friendsTab, _requestsTab]);
    }

    static void AddGroup(FriendCategory tab, string id, List<BaseFriendEntity> players)
    {
        if (players.Count > 0)
            tab.FriendEntities.Add(new(id, players));
    }
}
