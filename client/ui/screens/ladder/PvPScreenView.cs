namespace Korvo.UI.Window;

using Korvo.App;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Net;
using Korvo.SceneManagment;
using Korvo.Social;
using Korvo.Tools;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The search for a rated battle. It shows the player's league and chest, the opponent when one is found, and the
/// countdown. The screen stays visible until the battle scene has loaded.
/// </summary>
public sealed class PvPScreenView : BaseWindow
{
    const string PVP_FIRST_TIME = "pvp_first_time";
    const string TownNode = "TownScreenNode";
    const double SlowPingInMs = 1000;
    const float FadeTime = 0.35f;
    const int MinutesBetweenWarnings = 360;

    [Authored("duel")]
    ClipPlayer _animation;

    [Authored("horn")]
    EventReference _eventReferince;

    PvPMatchmakingModel _matchmaking;
    LadderController _ladderController;
    SceneManager _sceneManager;
    SceneTransitorHelper _sceneTransitorHelper;
    LadderStorage _ladderStorage;
    CacheDataController _cache;
    AccountInfoStorage _accountInfoStorage;
    IPrefsStorageController _prefsStorage;
    ShopStorage _shopStorage;
    WebSocketClient _metaSocket;
    FriendsDuelController _duels;
    IDisposable _countdown;
    bool _isAnimationStarted;
    bool _isNeedStartSearch;
    bool _isLeaving;

    [Inject]
    void Construct(
        PvPMatchmakingModel matchmaking,
        LadderController ladderController,
        SceneManager sceneManager,
        SceneTransitorHelper sceneTransitorHelper,
        LadderStorage ladderStorage,
        CacheDataController cache,
        AccountInfoStorage accountInfoStorage,
        IPrefsStorageController prefsStorage,
        ShopStorage shopStorage,
        [Id("MetaSocket")] WebSocketClient metaSocket,
        FriendsDuelController duels
    )
    {
        _matchmaking = matchmaking;
        _ladderController = ladderController;
        _sceneManager = sceneManager;
        _sceneTransitorHelper = sceneTransitorHelper;
        _ladderStorage = ladderStorage;
        _cache = cache;
        _accountInfoStorage = accountInfoStorage;
        _prefsStorage = prefsStorage;
        _shopStorage = shopStorage;
        _metaSocket = metaSocket;
        _duels = duels;

        _uiMessenger.Subscribe(BATTLE_LOAD_START, MoveScreenToGlobal);
        _uiMessenger.Subscribe(TRY_OPEN_CHEST_REWARD, OpenChest);
        _uiMessenger.Subscribe(BATTLE_SEARCH_CANCELED, ResetPvpSearchAnimation);
        _uiMessenger.Subscribe(MAP_CLOSE, LeaveArena);
        _uiMessenger.Subscribe(NEED_GO_TO_OTHER_PLAYER_PROFILE, OpenProfileAfterLeaderboard);
        _countdown = matchmaking.BattleCountdown.Subscribe(EnemyFound);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _ladderController.UpdateAllLadderData(onUpdateComplete: null, LADDER_UPDATED);
        _duels.CancelAllDuels(); // If a friend accepted one, the search for an opponent would end.
    }

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        bool isFirstVisit = _accountInfoStorage.GetValue(PVP_FIRST_TIME, "") == "";
        _isNeedStartSearch = _cache.GetData<bool>(UIConst.IS_NEED_START_PVP_SEARCH);
        if (isFirstVisit && _ladderStorage.LadderPlayerData.CalibrationState == AccountLadderState.RANKING)
        {
            _accountInfoStorage.SetValue(PVP_FIRST_TIME, "false", ignoreIfEquals: false);
            Raise(SHOW_CALIBRATION_WELCOME_POPUP); // The player can start the search from there.
        }
        else if (_isNeedStartSearch)
        {
            Raise(TRY_START_RATING_BATTLE);
        }
        else if (PreviousNodeName == OtherPlayerScreenView.NodeName)
        {
            Raise(LeaderboardPopupView.OpenMessage); // The player opened that profile from the leaderboard.
        }

        _cache.AddCacheData(UIConst.IS_NEED_START_PVP_SEARCH, false);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        UnsubscribeFromBattleStart();
        _uiMessenger.Unsubscribe(BATTLE_LOAD_START, MoveScreenToGlobal);
        _uiMessenger.Unsubscribe(TRY_OPEN_CHEST_REWARD, OpenChest);
        _uiMessenger.Unsubscribe(BATTLE_SEARCH_CANCELED, ResetPvpSearchAnimation);
        _uiMessenger.Unsubscribe(MAP_CLOSE, LeaveArena);
        _uiMessenger.Unsubscribe(NEED_GO_TO_OTHER_PLAYER_PROFILE, OpenProfileAfterLeaderboard);
        // Closing the screen cancels the search.
        Raise(TRY_CANCEL_BATTLE_SEARCH);
        _countdown?.Dispose();
    }

    /// <summary>
    /// Ignores the back button while a battle starts. After a rated battle, this screen is open in the battle scene,
    /// and the back button returns to the town.
    /// </summary>
    public override bool HandleBackButton()
    {
        if (_matchmaking.CurrentState.Value is MatchmakingState.START_BATTLE or MatchmakingState.INIT)
            return true;
        if (!_sceneManager.IsUIGraphInBattleMode)
            return base.HandleBackButton();

        LeaveArena(message: null);
        return true;
    }

    /// <summary>
    /// Returns to the town. Cancels a running search first, because its battle would also change the scene.
    /// </summary>
    /// <param name="message">Null if the player has used the back button.</param>
    void LeaveArena(UIMessage message)
    {
        if (!_sceneManager.IsUIGraphInBattleMode || _isLeaving)
            return;

        if (_matchmaking.CurrentState.Value != MatchmakingState.NONE)
        {
            _isLeaving = true;
            Raise(TRY_CANCEL_BATTLE_SEARCH);
        }
        else if (message == null)
        {
            // Only the back button needs this. After MAP_CLOSE, other code returns to the town, unless a battle is
            // starting.
            ReturnToTown();
        }
    }

    void ReturnToTown() => _sceneTransitorHelper.TransitToCity(showFade: true, TownNode, onLoadingComplete: null);

    // ---- buttons ----

    /// <summary>Starts the search. On a slow connection, a warning comes first, but only once in some hours.</summary>
    public void TryStartMatchmaking()
    {
        int now = TimeTools.GetPlainUnixTime();
        int lastWarning = _prefsStorage.GetInt(PlayerPrefsConst.LAST_PING_WARNING_TIMESTAMP, 0);
        bool isFast = _metaSocket.Ping <= SlowPingInMs;
        bool wasWarnedRecently = (now - lastWarning) / 60 < MinutesBetweenWarnings;
        if (isFast || wasWarnedRecently)
        {
            Raise(TRY_START_RATING_BATTLE);
            return;
        }

        _prefsStorage.SaveInt(PlayerPrefsConst.LAST_PING_WARNING_TIMESTAMP, now);
        Raise(HighPingWarningPopupView.OpenMessage);
    }

    public void GoToShop()
    {
        SelectShopCategory();
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    public void SelectShopCategory() => _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);

    public void ShowChestInfoPopup()
    {
        _cache.AddCacheData(UIConst.SELECTED_LADDER_LEAGUE_CACHE_NAME, _ladderStorage.LadderPlayerData.LeagueData);
        Raise(RewardDescriptionPopupView.OpenMessage);
    }

    public void PlayStartBattleSound() => _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_eventReferince, out _));

    // ---- the search ----

    /// <summary>Opens the profile after the leaderboard, which covers this screen, has closed.</summary>
    void OpenProfileAfterLeaderboard(UIMessage message) => RaiseAfterTransition(SHOW_OTHER_PLAYER_SCREEN_VIEW);

    void OpenChest(UIMessage message) => _ladderController.RequestChestReward();

    /// <summary>Plays the animation that ends when the countdown reaches 0.</summary>
    void EnemyFound(int seconds)
    {
        if (_isAnimationStarted || _animation.OrNull()?.Default is not { } clip || seconds != (int)clip.Length)
            return;

        _animation.Play();
        PlayStartBattleSound();
        _isAnimationStarted = true;
    }

    void ResetPvpSearchAnimation(UIMessage message)
    {
        // Returns to the town. If the opponent has left, this must wait until the server has cancelled the search.
        if (_isLeaving && _matchmaking.CurrentState.Value != MatchmakingState.BATTLE_LEAVE)
            ReturnToTown();

        if (!_isAnimationStarted)
            return;
        _animation.Sample(name: null, time: 0); // Back to the start of the default clip.
        _animation.Stop();
        _isAnimationStarted = false;
    }

    void MoveScreenToGlobal(UIMessage message)
    {
        Transform.SetParent(GlobalCanvas.Instance.WindowsParent, keepWorld: false);
        _uiMessenger.Subscribe(BATTLE_PREPARE_PVP, FadeOutAndDestroy);
        _uiMessenger.Subscribe(BATTLE_START, FadeOutAndDestroy);
        _uiMessenger.Subscribe(BATTLE_SEARCH_CANCELED, FadeOutAndDestroy);
    }

    /// <summary>Fades out and destroys this screen, which is unknown to the navigation of the new scene.</summary>
    void FadeOutAndDestroy(UIMessage message)
    {
        UnsubscribeFromBattleStart();
        Object
            .GetOrAddComponent<CanvasGroup>()
            .FadeTo(0, FadeTime)
            .Unscaled()
            .OwnedBy(this)
            .OnComplete(() => Object.Destroy());
    }

    void UnsubscribeFromBattleStart()
    {
        _uiMessenger.Unsubscribe(BATTLE_PREPARE_PVP, FadeOutAndDestroy);
        _uiMessenger.Unsubscribe(BATTLE_START, FadeOutAndDestroy);
        _uiMessenger.Unsubscribe(BATTLE_SEARCH_CANCELED, FadeOutAndDestroy);
    }
}
