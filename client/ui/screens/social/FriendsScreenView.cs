/*
 * Connects the friend lists and the player search to the controllers that do the work. PrepareShow
 * subscribes the messages of the list buttons, and SubscribeWithFriend passes the id of the friend
 * in the cache to the matching action. KeepFriendSelected keeps that cached friend in line with
 * the current tab after each update. A search starts after a pause in typing or on submit, and its
 * reply or timeout is matched by name against _runningSearch. StopSearch must run at hiding,
 * because PrepareShow attaches the field's handlers anew.
 */
namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Social;
using static Korvo.Const.GameEvents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The player's friends, the requests for friendship, and the search for players. The buttons in the lists put the
/// friend to whom they apply into the cache.
/// </summary>
public sealed class FriendsScreenView : BaseWindow
{
    public const string NodeName = "FriendsScreenNode";
    const string BLOCK_FRIEND_REQUEST = "BlockFriendRequest";
    public const int MinSearchLength = 3;
    const float TypingPause = 0.75f;
    const float SearchTimeout = 5;

    [Authored("tabs")]
    TabLayout _tabLayout;

    [Authored("field")]
    TextField _inputField;

    [Authored("searching")]
    SceneObject _loadingSearchObject;

    [Authored("nobody")]
    SceneObject _friendEmptyObject;

    [Authored("found")]
    SceneObject _friendNonEmptyObject;

    FriendsController _friends;
    FriendsDuelController _duels;
    FriendsStorage _storage;
    CacheDataController _cache;
    TabStorage _tabs;
    NotificationController _notifications;
    Player _player;

    /// <summary>Runs while the player types. The search starts when it ends.</summary>
    IDisposable _searchTimer;

    /// <summary>The time limit for the reply to a search.</summary>
    IDisposable _searchCooldownTimer;
    /// <summary>
    /// The name last searched for, or null after a reset. It stays set after the result, and
    /// replies for other names are dropped.
    /// </summary>
    string _runningSearch;

    [Inject]
    void Construct(
        FriendsController friends,
        FriendsDuelController duels,
        FriendsStorage storage,
        CacheDataController cache,
        TabStorage tabs,
        NotificationController notifications,
        Player player
    )
    {
        _friends = friends;
        _duels = duels;
        _storage = storage;
        _cache = cache;
        _tabs = tabs;
        _notifications = notifications;
        _player = player;
    }

    // ---- showing and hiding ----

    public override void PrepareShow()
    {
        SubscribeWithFriend(
            ADD_FRIEND_REQUEST,
            id =>
                _friends.SendFriendRequest(id, _notifications.CreateSuccessToast("notifications.add_request_accepted"))
        );
        SubscribeWithFriend(
            ACCEPT_FRIEND_REQUEST,
            id => _friends.AcceptFriendRequest(id, _notifications.CreateSuccessToast("notifications.friend_accepted"))
        );
        SubscribeWithFriend(
            REJECT_FRIEND_REQUEST,
            id => _friends.RejectFriendRequest(id, _notifications.CreateSuccessToast("notifications.friend_rejected"))
        );
        // The id is fixed when the dialog opens, so the confirmation applies to the player who was
        // clicked even if the selection changes meanwhile.
        SubscribeWithFriend(BLOCK_FRIEND_REQUEST, AskBeforeBlocking);
        SubscribeWithFriend(
            CANCEL_FRIEND_REQUEST,
            id =>
                _friends.CancelSentFriendRequest(id, _notifications.CreateSuccessToast("notifications.friend_rejected"))
        );
        SubscribeWithFriend(
            CANCEL_ALL_FRIENDS_REQUEST,
            id =>
                _friends.CancelAllSentFriendRequest(
                    id,
                    _notifications.CreateSuccessToast("notifications.friend_rejected")
                )
        );
        SubscribeWithFriend(
            GO_TO_PRIVATE_CHANNEL,
            id => _gameMessenger.RaiseEvent(new CreatePrivateChannelSignal(_player.ID, id))
        );
        Subscribe<ChatChannelCreatedSignal>(OpenChat);
        SubscribeWithFriend(FRIENDS_DUEL_REQUEST, _duels.RequestDuel);
        SubscribeWithFriend(FRIENDS_DUEL_ACCEPT, _duels.AcceptDuel);
        SubscribeWithFriend(FRIENDS_DUEL_CANCEL, _duels.CancelDuel);
        Subscribe(
            ACCEPT_All_FRIENDS_REQUEST,
            () => _friends.AcceptAll(_notifications.CreateSuccessToast("notifications.friend_accepted"))
        );
        Subscribe(
            REJECT_All_FRIENDS_REQUEST,
            () => _friends.RejectAll(_notifications.CreateSuccessToast("notifications.friend_rejected"))
        );
        Subscribe(
            DELETE_All_SENT_FRIENDS_REQUEST,
            () =>
                _friends.DeleteAllSent(_notifications.CreateSuccessToast("notifications.cancel_sent_requests_accepted"))
        );
        Subscribe(MAIN_CATEGORY_SELECTED, SelectTab);
        Subscribe(UPDATE_FRIENDS_UI, KeepFriendSelected);
        Subscribe<FriendsDataUpdateSignal>(_ => Raise(NOTIFICATION_BADGE_UPDATED));
        // Raised once at opening too, so the badge does not have to wait for the next data update.
        Raise(NOTIFICATION_BADGE_UPDATED);

        if (_loadingSearchObject.ActiveSelf)
            ResetSearch(); // The search was interrupted, so its reply is ignored.
        // Attached after the possible ResetSearch above, so clearing the field there does not
        // start the typing timer.
        _inputField.Changed += OnTyped;
        _inputField.Submitted += OnSubmitted;
        RunWhenHidden(StopSearch);
        KeepFriendSelected();
        base.PrepareShow();
    }

    /// <summary>
    /// Asks for confirmation, because the player cannot see or undo whom he has blocked. The next request moves to the
    /// same place, so a double click could block the wrong player.
    /// </summary>
    void AskBeforeBlocking(int id) =>
        DialogWindow.Instance.ShowDialogYesNo(
            "friends.block",
            "friends.block_hint",
            onOk: () => _friends.BlockFriendRequest(id),
            onCancel: null
        );

    /// <summary>
    /// Leaves _runningSearch and the loading sign as they are. A reply that comes while the screen
    /// is hidden can still be shown; without one, the next PrepareShow finds the sign active and
    /// resets the search.
    /// </summary>
    void StopSearch()
    {
        _searchTimer?.Dispose();
        _searchCooldownTimer?.Dispose();
        _searchTimer = null;
        _inputField.Changed -= OnTyped;
        _inputField.Submitted -= OnSubmitted;
    }

    /// <summary>
    /// The friend is read when the message arrives, not when it is subscribed. Without a selected
    /// friend, the action is skipped.
    /// </summary>
    void SubscribeWithFriend(string message, Action<int> action) =>
        Subscribe(
            message,
            () =>
            {
                if (_cache.GetData<BaseFriendEntity>(UIConst.SELECTED_FRIEND_ENTITY) is { } friend)
                    action(friend.FriendId);
            }
        );

    /// <summary>
    /// Both values are stored before the chat opens. If no tab has the new channel, the cached tab
    /// stays as it was, but the channel id is still saved.
    /// </summary>
    void OpenChat(ChatChannelCreatedSignal signal)
    {
        foreach (var tab in (_tabs.ChatChannelsData?.Categories ?? []).OfType<ChatChannelCategory>())
            if (tab.ChannelId == signal.ChannelId)
                _cache.AddCacheData(UIConst.SELECTED_CHAT_CATEGORY_CACHE_NAME, tab);
        Prefs.Set(PlayerPrefsConst.LAST_CHAT_CHANNEL, signal.ChannelId);
        Raise(SHOW_CHAT_SCREEN_VIEW);
    }

    void SelectTab()
    {
        var tab = _cache.GetData<FriendCategory>(UIConst.FRIENDS_SELECTED_MAIN_CATEGORY_CACHE_NAME);
        if (tab == null)
            return;

        _tabs.FriendsData.SelectedCategory = tab;
        _tabLayout.SetSelectedElementIndex(tab.Index);
        // This message also reaches KeepFriendSelected, which selects a player from the new tab.
        Raise(UPDATE_FRIENDS_UI);
    }

    /// <summary>Selects another player if the selected one is no longer in the list.</summary>
    void KeepFriendSelected()
    {
        var players = _tabs.FriendsData?.SelectedCategory is FriendCategory tab ? tab.Players.ToList() : [];
        var selected = _cache.GetData<BaseFriendEntity>(UIConst.SELECTED_FRIEND_ENTITY);
        if (players.Contains(selected))
            return;

        // An update may have replaced the object of the same player.
        var samePlayer = players.Find(player => player.FriendId == selected?.FriendId);
        // With players 7 and 9 in the tab, an outdated object of player 9 is replaced by the
        // current one, and a selected player 5 gives way to 7, the first. An empty tab stores
        // null.
        _cache.AddCacheData(UIConst.SELECTED_FRIEND_ENTITY, samePlayer ?? players.FirstOrDefault());
    }

    // ---- the search ----

    void OnTyped(string text)
    {
        // Each change restarts the pause. Letters typed 0.3 seconds apart cause one search, 0.75
        // seconds after the last.
        _searchTimer?.Dispose();
        _searchTimer = Clock.After(TypingPause, SearchOrReset, this, unscaled: true);
    }

    void OnSubmitted(string text)
    {
        // Submitting only shortens the pause. If the timer has already ended, this text has been
        // handled and is not searched again.
        if (_searchTimer != null)
            SearchOrReset();
    }

    void SearchOrReset()
    {
        _searchTimer?.Dispose();
        _searchTimer = null;
        if (_inputField.Text == "")
            ResetSearch();
        else
            SearchFriendByName();
    }

    public void SearchFriendByName()
    {
        string name = _inputField.Text;
        // A shorter name, such as two letters, leaves the previous result and any running search
        // untouched.
        if (name.Length < MinSearchLength)
            return;

        // Set before the request is sent, because OnSearchComplete accepts only a reply with this
        // name.
        _runningSearch = name;
        ShowResult(_loadingSearchObject);

        // Without a reply in time, the result is empty.
        _searchCooldownTimer?.Dispose();
        _searchCooldownTimer = Clock.After(
            SearchTimeout,
            () => _friends.EmitEmptySearchResult(name),
            this,
            unscaled: true
        );
        _friends.SearchFriends(OnSearchComplete, name);
    }

    /// <summary>Clears the search field for another name.</summary>
    public void SearchAnew()
    {
        ResetSearch();
        _inputField.Focus();
    }

    public void ResetSearch()
    {
        // Cleared first, so a reply that is still on its way no longer matches.
        _runningSearch = null;
        _searchCooldownTimer?.Dispose(); // No longer waits for a reply.
        ShowResult(part: null);

        _inputField.Text = "";
        _searchTimer?.Dispose(); // Clearing the text has started this timer, like typing.
        // OnSubmitted takes a non-null timer for text that has not been handled yet, so disposing
        // it is not enough.
        _searchTimer = null;
        _storage.ResetSearch();
    }

    /// <summary>Shows the result, unless the player has started another search since.</summary>
    void OnSearchComplete(FriendsSearchClientResponse result, string name)
    {
        // If the player searches for "Anna" before the reply for "Ann" arrives, the earlier reply
        // is dropped. The reply can also come after the screen has been destroyed.
        if (!IsAlive || name != _runningSearch)
            return;

        _searchCooldownTimer?.Dispose();
        // A missing result counts as nobody found, just like an empty list.
        bool isAnybodyFound = result?.Players is { Count: > 0 };
        ShowResult(isAnybodyFound ? _friendNonEmptyObject : _friendEmptyObject);
        Raise(UPDATE_FRIENDS_UI);
    }

    /// <summary>
    /// Shows at most one of the three parts. Null, as passed by ResetSearch, hides them all.
    /// </summary>
    void ShowResult(SceneObject part) =>
        part.ActivateOnly(_loadingSearchObject, _friendEmptyObject, _friendNonEmptyObject);
}
