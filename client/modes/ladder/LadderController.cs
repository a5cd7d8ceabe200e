namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Requests the ladder's data and the player's rewards from the server.</summary>
public class LadderController(
    RemoteCommunication remoteCommunication,
    RewardModel rewardModel,
    UIMessenger uiMessenger,
    LadderStorage ladderStorage,
    GameMessenger gameMessenger,
    PvPBattleInfo pvpBattleInfo,
    TimerController timerController,
    TabStorage tabStorage,
    CategoryFactory categoryFactory,
    LeaderboardRowFactory leaderboardRowFactory
) : IInitializable, IDisposable
{
    const string CHEST_TIMER = "daily_chest_timer";
    const string CHEST_TIMER_GROUP = "Chestimers";
    const int SecondsToChestAfterLogin = 2;

    readonly CompositeDisposable _subscriptions = new();

    /// <summary>
    /// Whether a chest or the season's reward has been requested or granted. Until the player's new data arrives, the
    /// button is still visible, and a second click must not send the request again.
    /// </summary>
    bool _isRewardRequested;
    bool _isLoggedIn;

    /// <summary>Raised after every reply about the player's data, even if the server has refused the request.</summary>
    public event Action OnPlayerLadderDataUpdated;

    LadderPlayerData PlayerData => ladderStorage.LadderPlayerData;

    public void Initialize()
    {
        _subscriptions.Add(
            uiMessenger.Subscribe(
                TRY_TAKE_LADDER_SEASON_REWARD,
                _ => TakeReward(ladderStorage.LadderSeasonEndData.LadderRewardId)
            )
        );
        _subscriptions.Add(uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, _ => OnServerTimeUpdated()));
        _subscriptions.Add(
            uiMessenger.Subscribe(REWARDS_COLLECTED, _ => UpdateAllLadderData(eventRaising: LADDER_CHEST_UPDATED))
        );
        _subscriptions.Add(gameMessenger.Subscribe<LoginSignal>(_ => OnLogin()));
        _subscriptions.Add(pvpBattleInfo.RatingBattleAvailable.OnlySubscribe(OnArenaOpened));
    }

    public void Dispose() => _subscriptions.Dispose();

    // ---- requests ----

    /// <summary>
    /// Requests the season, the player's data and the leaderboard one after the other, because the player's data needs
    /// the leagues of the season. If a request is refused, continues with the next one.
    /// </summary>
    /// <param name="eventRaising">
    /// A message to raise when the player's data has arrived. LADDER_UPDATED always follows, when the player's current
    /// league has been set as well.
    /// </param>
    public void UpdateAllLadderData(Action onUpdateComplete = null, string eventRaising = LADDER_UPDATED)
    {
        RequestLadderSeasonData(() => RequestPlayerInfo(OnPlayerInfoReceived, eventRaising));

        void OnPlayerInfoReceived()
        {
            ladderStorage.SetPlayerCurrentLeague(PlayerData.LeagueId);
            RequestGlobalLeaderboard(pageNumber: 1, UIConst.LADDER_LEADERBOARD_DEFAULT_SIZE, onUpdateComplete);
        }
    }

    /// <param name="onSeasonDataReceived">Called after every reply, even if the server has refused the request.</param>
    public void RequestLadderSeasonData(Action onSeasonDataReceived) =>
        SendRequest<SeasonInfoCallbackModel>(
            RemoteEventName.ladder_season,
            NoArguments,
            ladderStorage.LadderSeasonData.UpdateData,
            onSeasonDataReceived
        );

    public void RequestPlayerInfo(Action onComplete, string eventRaising) =>
        SendRequest<ExpandedLadderAccountModel>(
            RemoteEventName.ladder_player,
            NoArguments,
            reply =>
            {
                _isRewardRequested = false;
                PlayerData.UpdateData(reply, ladderStorage.LadderSeasonData.LadderLeagues);
                UpdateChestTimer();
                uiMessenger.Raise(eventRaising);
            },
            () =>
            {
                onComplete?.Invoke();
                OnPlayerLadderDataUpdated?.Invoke();
                uiMessenger.Raise(LADDER_UPDATED);
            }
        );

    public void RequestGlobalLeaderboard(int pageNumber, int count, Action onComplete) =>
        SendRequest<LadderPageModel>(
            RemoteEventName.ladder_page,
            new GlobalLadderLeaderboardRequestDto { PageNo = pageNumber, PageSize = count },
            UpdateLeaderboard,
            onComplete
        );

    void UpdateLeaderboard(LadderPageModel page)
    {
        LeaderboardRow playerRow = null;
        if (page.PlayerAccountLadder != null)
            playerRow = leaderboardRowFactory.CreateLeaderboardRow(isPlayer: true, page.PlayerAccountLadder);
        var rows = (page.Page ?? []).ConvertAll(record =>
            leaderboardRowFactory.CreateLeaderboardRow(isPlayer: record.PlayerId == playerRow?.PlayerId, record)
        );
        ladderStorage.LeaderboardData.UpdateGlobalLeaderboardData(rows, playerRow);

        var tab = categoryFactory.CreateLeaderboardCategory("GlobalRanking");
        tab.SetLeaderboardData(ladderStorage.LeaderboardData);
        tabStorage.UpdateLeaderboardCategories([tab]);
    }

    // ---- rewards ----

    public void TakeReward(string rewardId) =>
        RequestReward(
            RemoteEventName.ladder_reward_take,
            new TakeLadderRewardRequestDto { LadderRewardId = rewardId },
            reply =>
                ShowReward(
                    reply.RewardContainer,
                    "reward_popup_view.ladder_season_reward_collected".Translate(),
                    isNeedCreateFlyItems: true
                )
        );

    /// <param name="onGranted">Called only if the server has granted the chest.</param>
    public void RequestChestReward(Action onGranted = null) =>
        RequestReward(
            RemoteEventName.battle_chest_reward,
            NoArguments,
            reply =>
            {
                onGranted?.Invoke();
                ShowReward(reply.RewardContainer, message: "", isNeedCreateFlyItems: false);
            }
        );

    void RequestReward(RemoteEventName name, IRemoteData request, Action<RewardResultModel> onAccepted)
    {
        if (_isRewardRequested)
            return;

        _isRewardRequested = true;
        bool isGranted = false;
        SendRequest<RewardResultModel>(
            name,
            request,
            reply =>
            {
                isGranted = true;
                onAccepted(reply);
            },
            () =>
            {
                if (!isGranted)
                    _isRewardRequested = false;
            }
        );
    }

    /// <summary>Shows the reward. If it contains a recipe, adds a separate screen for the recipe.</summary>
    void ShowReward(BaseRewardContainer container, string message, bool isNeedCreateFlyItems)
    {
        rewardModel.AddRewards(container, message, isNeedCreateFlyItems);

        var rewards = (container as LadderRewardContainer)?.Reward ?? [];
        var recipe = rewards.Find(item => item is { Types: ItemType.COIN, Subtypes: ItemType.RECIPE });
        if (recipe == null)
            return;

        var recipeScreen = new NewRecipeSoftTutorRewardContainer { NewRecipeId = recipe.TemplateId };
        rewardModel.AddRewards(recipeScreen, message: "", isNeedCreateFlyItems: false);
    }

    // ---- automatic updates ----

    void OnLogin()
    {
        _isLoggedIn = true;
        _isRewardRequested = false; // The reply may have been lost with the connection.
        if (!pvpBattleInfo.RatingBattleAvailable.Value)
            return;

        UpdateAllLadderData(() => _subscriptions.Add(Clock.After(SecondsToChestAfterLogin, RequestAvailableChest)));

        void RequestAvailableChest()
        {
            if (PlayerData.IsChestRewardAvailable)
                RequestChestReward();
        }
    }

    /// <summary>
    /// Requests the player's rating when the arena opens. If the rating only appeared after the first duel, it would
    /// look like a reward for this duel.
    /// </summary>
    void OnArenaOpened(bool isOpen)
    {
        if (isOpen && _isLoggedIn)
            UpdateAllLadderData();
    }

    /// <summary>Schedules an update for the next day, which brings new chests and sometimes a new season.</summary>
    protected void UpdateChestTimer()
    {
        timerController.StopTimerGroup(CHEST_TIMER_GROUP);
        int secondsToNewDay = PlayerData.SecondsToUpdateChest;
        if (secondsToNewDay <= 0)
            return;

        timerController.AddTimer(
            CHEST_TIMER,
            secondsToNewDay + 1, // The day must also have begun on the server.
            _ => UpdateAllLadderData(),
            timerGroup: CHEST_TIMER_GROUP
        );
    }

    void OnServerTimeUpdated()
    {
        try
        {
            UpdateChestTimer();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Ladder controller UI time update exception: {e}");
        }
    }

    /// <summary>The content of requests that need none. Each request has its own, which also contains its id.</summary>
    static SimpleStringDto NoArguments => new();

    /// <param name="onAccepted">Called only for a successful reply of the expected type.</param>
    /// <param name="onComplete">Called after every reply.</param>
    void SendRequest<T>(RemoteEventName name, IRemoteData request, Action<T> onAccepted, Action onComplete = null)
        where T : RemoteModel =>
        remoteCommunication.InvokeEvent(
            name,
            request,
            reply =>
            {
                if (!Error.ShowRefusal(reply, LogCategory.REMOTE) && reply is T answer)
                    onAccepted(answer);
                onComplete?.Invoke();
            }
        );
}
