namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Sends the player's actions about friends to the server. The lists change only when the server sends an update. The
/// callbacks receive "ok" or the key of an error, which the player has already seen.
/// </summary>
public sealed class FriendsController(
    RemoteCommunication remoteCommunication,
    FriendsStorage storage,
    PublicPlayer publicPlayer,
    CacheDataController cache,
    BackgroundDownloadingManager downloads,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable, IDisposable
{
    /// <summary>The callback of the last search. It is stored for the case that the server does not reply.</summary>
    Action<FriendsSearchClientResponse, string> _onSearchComplete;

    public void Initialize() => uiMessenger.Subscribe(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW, ShowBarracks);

    public void Dispose() => uiMessenger.Unsubscribe(SHOW_OTHER_PLAYER_BARRACKS_SCREEN_VIEW, ShowBarracks);

    public void UpdateData(FriendsData data)
    {
        LogDebug("FriendsData received");
        LogDebug("Friends count " + data.ActiveFriends?.Count);
        LogDebug("ReceivedRequests count " + data.ReceivedRequests?.Count);
        LogDebug("SentRequests count " + data.SentRequests?.Count);
        storage.UpdateData(data);
        gameMessenger.RaiseEvent(new FriendsDataUpdateSignal());
    }

    public bool IsFriend(int userId) => storage.Friends.Exists(friend => friend.FriendId == userId);

    // ---- requests ----

    public void SendFriendRequest(int userId, Action<string> onAddRequestCompleted) =>
        Send(
            RemoteEventName.friends_add,
            userId,
            onAddRequestCompleted,
            successLog: "Friend request add success",
            getLimitError: () => storage.IsFriendRequestsFull ? "error_sent_requests_limit_reached" : null
        );

    public void AcceptFriendRequest(int userId, Action<string> onRequestComplete) =>
        Send(
            RemoteEventName.friends_accept,
            userId,
            onRequestComplete,
            successLog: "Friend request accepted successful",
            getLimitError: () => storage.IsFriendListFull ? "error_friend_limit_reached" : null
        );

    public void BlockFriendRequest(int userId) =>
        Send(RemoteEventName.friends_block, userId, onComplete: null, "Friend request blocked successful");

    public void CancelSentFriendRequest(int userId, Action<string> onRejectComplete) =>
        Send(RemoteEventName.friends_cancel, userId, onRejectComplete, "Friend sent request successful canceled");

    /// <summary>
    /// Cancels the request to this player. Despite the method's name, other requests are not cancelled.
    /// </summary>
    public void CancelAllSentFriendRequest(int userId, Action<string> onRejectComplete) =>
        CancelSentFriendRequest(userId, onRejectComplete);

    /// <summary>Ends a friendship. Despite the method's name, friend requests are not deleted.</summary>
    public void DeleteFriendRequest(int userId, Action<string> onDeleteCompleted) =>
        Send(RemoteEventName.friends_delete, userId, onDeleteCompleted, "Friend successfully deleted");

    public void RejectFriendRequest(int userId, Action<string> onRejectComplete) =>
        Send(RemoteEventName.friends_reject, userId, onRejectComplete, "Friend request rejected successful");

    public void DeleteAllSent(Action<string> onDeleteCompleted) =>
        Send(RemoteEventName.friends_cancel_all, new SimpleStringDto(), onDeleteCompleted);

    public void AcceptAll(Action<string> onAcceptCompleted) =>
        Send(RemoteEventName.friends_accept_all, new SimpleStringDto(), onAcceptCompleted);

    public void RejectAll(Action<string> onAcceptCompleted) =>
        Send(RemoteEventName.friends_reject_all, new SimpleStringDto(), onAcceptCompleted);

    void Send(
        RemoteEventName name,
        int userId,
        Action<string> onComplete,
        string successLog,
        Func<string> getLimitError = null
    ) => Send(name, new FriendsClientRequestModel { FriendId = userId }, onComplete, successLog, getLimitError);

    /// <param name="getLimitError">
    /// Returns the error for a full list, or null. After a refusal, it is shown instead of the server's error.
    /// </param>
    void Send(
        RemoteEventName name,
        IRemoteData request,
        Action<string> onComplete,
        string successLog = null,
        Func<string> getLimitError = null
    ) =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                bool isRefused = Error.ShowRefusal(reply, LogCategory.UI, shownError: getLimitError?.Invoke());
                if (!isRefused && successLog != null)
                    LogDebug(successLog);
                onComplete?.Invoke(reply.Error);
            }
        );

    static void LogDebug(string text) => EngineConsole.Write("FRIENDS_DEBUG: " + text);

    // ---- search ----

    /// <param name="callback">
    /// Receives the result, or null if the search has failed, and the text of the search. After a late reply, it is
    /// called a second time.
    /// </param>
    public void SearchFriends(Action<FriendsSearchClientResponse, string> callback, string name)
    {
        _onSearchComplete = callback; // The window calls EmitEmptySearchResult if there is no reply in time.
        storage.SetSearchActive();
        remoteCommunication.InvokeEvent(
            RemoteEventName.friends_search,
            FriendsSearchClientRequest.CreateByName(name),
            reply =>
            {
                var found = reply.Error == ServerError.OK ? reply as FriendsSearchClientResponse : null;
                if (found == null) // The old results stay in the storage, but the window hides them.
                    LogDebug("Error on friends search: " + reply.Error);
                else if (storage.IsSearchActive) // The player may have cleared the search in the meantime.
                    storage.UpdateSearchData(found.Players, name);
                callback?.Invoke(found, name);
            }
        );
    }

    /// <summary>
    /// Called if the server does not reply to a search. The result then only contains the player's own friends.
    /// </summary>
    public void EmitEmptySearchResult(string searchText)
    {
        storage.UpdateSearchData([], searchText);
        _onSearchComplete?.Invoke(null, searchText);
    }

    // ---- another player's heroes ----

    void ShowBarracks(UIMessage message) => RequestFriendPublicInfo();

    /// <summary>Requests the heroes of the player whom the user has selected in the last window.</summary>
    public void RequestFriendPublicInfo()
    {
        int playerId = cache.GetData<int>(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME);
        publicPlayer.Clear();
        remoteCommunication.InvokeEvent(
            RemoteEventName.player_public,
            new SimpleIntDto { data = playerId },
            reply =>
            {
                var record = (reply as PublicPlayerCallbackModel)?.PublicPlayer;
                if (reply.Error != ServerError.OK || record == null)
                {
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                    Error.ShowError(reply.Error, OnErrorRead);
                }
                else if (IsStillSelected())
                {
                    LoadHeroes(publicPlayer.FromDTOPublicPlayer(record));
                }
            }
        );

        void OnErrorRead()
        {
            if (IsStillSelected())
                uiMessenger.Raise(OTHER_BARRACKS_REFUSED);
        }

        // Ignores the reply if the user has selected another profile in the meantime.
        bool IsStillSelected() => playerId == cache.GetData<int>(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME);
    }

    void LoadHeroes(PublicPlayer player)
    {
        string[] parts =
        [
            .. player.UnitStorage.BattleUnits.SelectMany(hero => PartData.ConvertModelToParts(hero.Visual)),
        ];
        var task = downloads.Download(
            parts,
            showNotif: true,
            completeByNotif: true,
            _ => uiMessenger.Raise(UPDATE_OTHER_BARRACKS_UI)
        );
        if (task.TaskSize > 0)
            cache.AddCacheData(UIConst.BATTLE_IS_LOADING, true); // For templates, as during the download for a battle.
    }
}
