/*
 * Presents the season's leagues in a carousel that jumps to the player's own league, with a text
 * that depends on his calibration state. ShowAnimationStart fills in the text, subscribes to the
 * ladder messages and scrolls; a ladder update chooses the text again, and a change of the
 * window's size scrolls again. The buttons lead to the PvP screen, the web leaderboard, a chest
 * request or the shop.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Ladder;
using Korvo.Net;
using Korvo.Settings;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows all leagues of the season with their rewards, and opens the leaderboards.</summary>
public sealed class LadderScreenView : BaseWindow
{
    [Authored("model"), Optional]
    ContextDataViewModel _screenViewModel;

    [Authored("leagues")]
    GridCarouselDataView _leaguesCarousel;

    [Authored("calibration")]
    UniversalTextComponent _calibrationText;

    CacheDataController _cache;
    LadderController _ladderController;
    LadderStorage _ladderStorage;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    PlatformSite _site;

    [Inject]
    void ProfileConstruct(
        CacheDataController cache,
        LadderController ladderController,
        LadderStorage ladderStorage,
        SpecialReactiveProperty<GameConfig> gameConfig,
        PlatformSite site
    )
    {
        _cache = cache;
        _ladderController = ladderController;
        _ladderStorage = ladderStorage;
        _gameConfig = gameConfig;
        _site = site;
    }

    protected override void ShowAnimationStart()
    {
        SelectCalibrationGroupData();
        Subscribe(LADDER_UPDATED, SelectCalibrationGroupData); // A new season may have started.
        Subscribe(TRY_OPEN_CHEST_REWARD, OpenChest);
        // Waits for the running transition before it opens the profile. On the way back,
        // OnTransitionEnd recognizes that screen by its node name.
        Subscribe(NEED_GO_TO_OTHER_PLAYER_PROFILE, () => RaiseAfterTransition(SHOW_OTHER_PLAYER_SCREEN_VIEW));
        base.ShowAnimationStart();
        SelectCurrentLeague();
    }

    /// <summary>Scrolls to the player's league again, because a window of another size shows other leagues.</summary>
    protected override void RectChanged() => Clock.NextFrame(SelectCurrentLeague, this);

    protected override void OnTransitionEnd()
    {
        base.OnTransitionEnd();
        if (PreviousNodeName == OtherPlayerScreenView.NodeName)
            Raise(LeaderboardPopupView.OpenMessage); // The player opened that profile from the leaderboard.
    }

    // ---- buttons ----

    public void GoToPvPScreen()
    {
        // The flag is stored before the screen is opened, so that PvPScreenView can find it and
        // start the search. CalibrationWelcomePopupView sets the same flag.
        _cache.AddCacheData(UIConst.IS_NEED_START_PVP_SEARCH, true);
        Raise(SHOW_PVP_SCREEN_VIEW);
    }

    /// <summary>Opens the full leaderboard in the browser.</summary>
    public void OpenLeaderboard() =>
        _site.Open($"{_gameConfig.Value.LadderLeaderboardURL}?tier={_ladderStorage.LadderPlayerData.LeagueId}");

    /// <summary>
    /// Confirming leads to the shop, while cancelling goes back without naming a window.
    /// </summary>
    public void ShowResourceError() =>
        DialogWindow.Instance.ShowNotEnoughResourcesError(
            "dialogue.no_resources_title",
            "error_no_money",
            onOk: () => Raise(SHOW_SHOP_SCREEN_VIEW),
            onCancel: () => GameEventMessage.SendBack(),
            UIConst.SHOP_CATEGORY_CURRENCY_ID
        );

    /// <summary>Explains the first battles of a new player or a new season, which decide his league.</summary>
    void SelectCalibrationGroupData()
    {
        string key = _ladderStorage.LadderPlayerData.CalibrationState switch
        {
            AccountLadderState.RANKING => "pvp_profile_screen_view.calibration_description",
            AccountLadderState.RERANKING => "pvp_profile_screen_view.calibration_description_returned",
            _ => null,
        };
        // In other calibration states the key is null and the label keeps its present text, even
        // one set by an earlier call.
        if (key != null)
            _calibrationText.SetText(key.Translate());
    }

    void SelectCurrentLeague()
    {
        // Does nothing while no league is cached. The position comes from the season's own list,
        // so the cached league must be an element of it: the first league gives index 0, but one
        // that is not in the list gives -1.
        if (_cache.GetData<LadderLeague>(UIConst.PLAYER_CURRENT_LADDER_LEAGUE_CACHE_NAME) is { } league)
            _leaguesCarousel.ScrollToElement(
                league,
                _ladderStorage.LadderSeasonData.LadderLeagues.IndexOf(league),
                isInstant: true
            );
    }

    void OpenChest() => _ladderController.RequestChestReward();
}
