namespace Korvo.Social;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Sends the player's actions in clans to the server, and passes the server's updates to <see cref="ClansStorage"/>.
/// Most callbacks receive "ok" or the key of an error, which the player has already seen.
/// </summary>
public sealed class ClansController : IInitializable, IDisposable
{
    readonly RemoteCommunication _remoteCommunication;
    readonly Player _player;
    readonly ClansStorage _storage;
    readonly BattleStarterController _battleStarter;
    readonly UIMessenger _uiMessenger;
    readonly InvestmentsController _investments;
    readonly GameMessenger _gameMessenger;
    readonly NotificationController _notifications;

    /// <summary>
    /// Whether a request is in progress. Its result needs no notification, because the open window shows it. If two
    /// requests overlap, the player at worst also sees a notification.
    /// </summary>
    bool _isRequestInProgress;

    /// <summary>The callback of the last search. It is stored for the case that the server does not reply.</summary>
    Action<SearchClanResultModel, string> _onSearchComplete;

    public ClansController(
        RemoteCommunication remoteCommunication,
        Player player,
        ClansStorage storage,
        BattleStarterController battleStarter,
        UIMessenger uiMessenger,
        InvestmentsController investments,
        GameMessenger gameMessenger,
        NotificationController notifications
    )
    {
        _remoteCommunication = remoteCommunication;
        _player = player;
        _storage = storage;
        _battleStarter = battleStarter;
        _uiMessenger = uiMessenger;
        _investments = investments;
        _gameMessenger = gameMessenger;
        _notifications = notifications;
        player.OnPlayerDataUpdated += InitSearchData;
    }

    public void Initialize()
    {
        _uiMessenger.Subscribe(TRY_START_CLAN_BOSS_BATTLE, TryStartBossBattle);
        _gameMessenger.Subscribe<LoginSignal>(OnLogin);
    }

    public void Dispose()
    {
        _player.OnPlayerDataUpdated -= InitSearchData;
        _uiMessenger.Unsubscribe(TRY_START_CLAN_BOSS_BATTLE, TryStartBossBattle);
        _gameMessenger.Unsubscribe<LoginSignal>(OnLogin);
    }

    /// <summary>
    /// Resets <see cref="_isRequestInProgress"/>, because the reply may have been lost with the connection.
    /// </summary>
    void OnLogin(LoginSignal signal) => _isRequestInProgress = false;

    // Without a mission, the clan's boss is the opponent.
    void TryStartBossBattle(UIMessage message) =>
        _battleStarter.TryStartMission(mission: null, isAutoBattle: false, checkPlayerHeroes: true);

    public void UpdateData(ClanPrivateModel model)
    {
        bool isFirstUpdate = !_storage.IsClanAvailable;
        string previousClanName = _storage.PlayerClan?.ClanName;
        var previousMembership = PlayerMembership;
        _storage.UpdateData(model);

        // Changes by other members also lead to updates.
        if (PlayerMembership == previousMembership)
            return;

        if (isFirstUpdate || _isRequestInProgress)
            return;

        var clan = _storage.PlayerClan;
        if (clan == null)
            ShowNotification(previousClanName, "chat.no_longer_in");
        else if (previousClanName == null)
            ShowNotification(clan.ClanName, "notifications.clan_joined");
        else if (_storage.IsShowLeaderFunctionality)
            ShowNotification(_player.AccountInfo.Name.Value, "notifications.leader_changed"); // The new leader's name.
    }

    (bool IsInClan, bool IsLeader) PlayerMembership => (_storage.IsInClan, _storage.IsShowLeaderFunctionality);

    void ShowNotification(string name, string key)
    {
        if (name != null)
            _notifications.ShowNotification(new() { Text = $"{name}\n{key.Translate()}", ShowTime = 3 });
    }

    public void UpdateRequestData(JoinRequestsResultModel result) => _storage.UpdateRequestData(result);

    public void UpdateBossChestData(ClanChestModel chest) => _storage.UpdateChestData(chest);

    // ---- membership ----

    /// <summary>Asks to join a clan. If the request names an inviter, invites a player instead.</summary>
    public void JoinClan(ClanJoinRequestModel request, Action<string> onComplete) =>
        Send(RemoteEventName.clan_join, request, onComplete);

    public void EditClan(ClanCreateModel request, Action<string> onComplete) =>
        Send(RemoteEventName.clan_edit, request, onComplete);

    public void ChangeClanLeader(ChangeClanLeaderModel request, Action<string> onComplete) =>
        Send(RemoteEventName.clan_change_leader, request, onComplete);

    public void ChangeClanRequestStatus(ClanRequestChangeStatusModel request, Action<string> onComplete) =>
        Send(RemoteEventName.clan_join_request_change_status, request, onComplete);

    public void DeclineAllClanRequests(DeclineAllJoinRequestModel request, Action<string> onComplete) =>
        Send(RemoteEventName.clan_decline_all_join_requests, request, onComplete);

    public void MemberKick(int playerId, Action<string> onComplete) =>
        Send(RemoteEventName.clan_exclude, new ExcludeFromClanModel { CandidateId = playerId }, onComplete);

    public void LeaveClan(Action<string> onComplete) =>
        Send(
            RemoteEventName.clan_leave,
            new SimpleStringDto(),
            error =>
            {
                if (error == ServerError.OK)
                {
                    _storage.UpdateData(null);
                    _investments.ClearClanInvestmentsData();
                }
                onComplete?.Invoke(error);
            }
        );

    /// <param name="onCreated">Called after success. <see cref="UpdateData"/> has already received the clan.</param>
    public void CreateClan(ClanCreateModel request, Action<ClanPrivateModel> onCreated) =>
        SendRequest(
            RemoteEventName.clan_create,
            request,
            reply =>
            {
                if (reply is ClanPrivateModel clan)
                    onCreated?.Invoke(clan);
            }
        );

    void Send(RemoteEventName name, IRemoteData request, Action<string> onComplete) =>
        SendRequest(name, request, reply => onComplete?.Invoke(reply.Error));

    void SendRequest(RemoteEventName name, IRemoteData request, Action<RemoteModel> onReply)
    {
        _isRequestInProgress = true;
        _remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                _isRequestInProgress = false;
                Error.ShowRefusal(reply, LogCategory.UI);
                onReply(reply);
            }
        );
    }

    // ---- search ----

    /// <summary>
    /// Requests clans that suit the player. Called only after the first update of the player, so the list stays as it
    /// was at the start of the game.
    /// </summary>
    public void InitSearchData()
    {
        _player.OnPlayerDataUpdated -= InitSearchData;
        _remoteCommunication.InvokeEvent(
            RemoteEventName.clan_get_selection_public_info,
            new BaseClanRequestModel { AccountId = _player.AccountId },
            reply =>
            {
                if (reply is SearchClanResultModel found)
                    _storage.InitDefaultSearchData(found.SearchResult);
            }
        );
    }

    /// <param name="callback">
    /// Receives the result, or null if the search has failed, and the text of the search.
    /// </param>
    public void SearchClans(ClanSearchModel request, Action<SearchClanResultModel, string> callback, string text)
    {
        _onSearchComplete = callback; // Used by EmitEmptySearchResult.
        _storage.SetSearchActive();
        _remoteCommunication.InvokeEvent(
            RemoteEventName.clan_search,
            request,
            reply =>
            {
                // Replies arrive in the order of the requests, so the result of the latest search remains.
                var found = reply.Error == ServerError.OK ? reply as SearchClanResultModel : null;
                if (found != null)
                    _storage.UpdateSearchData(found.SearchResult, text);
                else
                    EngineConsole.Write("Error on clans search: " + reply.Error);
                callback?.Invoke(found, text);
            }
        );
    }

    /// <summary>
    /// Called by the window if the server does not reply to a search in time. Sets an empty result, which a late reply
    /// replaces.
    /// </summary>
    public void EmitEmptySearchResult(string text)
    {
        _storage.UpdateSearchData([], text);
        _onSearchComplete?.Invoke(null, text);
    }

    // ---- the boss's chest ----

    public void CollectChestReward()
    {
        // The server's next update of the chests no longer contains the one that the player is opening.
        _storage.BossData.CacheRewardChestColor();
        _remoteCommunication.InvokeEvent(
            RemoteEventName.clan_collect_chest,
            new SimpleStringDto(),
            reply =>
            {
                if (reply.Error != ServerError.OK)
                {
                    Error.ShowError(reply.Error);
                    return;
                }

                _storage.BossData.SetCollectedRewards(reply as ClanChestLootModel);
                _uiMessenger.Raise(OPEN_CLAN_BOSS_CHEST);
            }
        );
    }
}
