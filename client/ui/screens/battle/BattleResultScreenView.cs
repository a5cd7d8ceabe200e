/*
 * Presents a finished battle's outcome from the shared BattleEnd model and carries the player on
 * to the chest, the shop or the next fight. Construct copies the ladder values it finds, Started
 * then requests fresh ones, and the bars later move from the copies to the new values. When the
 * window has finished opening, Anim builds a timeline that hands over to RevealProgress, whose
 * last callback unlocks the back button. Button handlers mostly change the model or the cache
 * first and then raise a UI event. AutoBattleResultScreenView inherits the services, the sound and
 * the reveal sequence, but runs its own animation.
 */
namespace Korvo.UI.Window;

using System.Numerics;
using Korvo.App;
using Korvo.Audio;
using Korvo.Battle;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The screen after a victory or defeat. One after the other, it reveals the emblem, the rewards, the heroes and the
/// buttons.
/// </summary>
public class BattleResultScreenView : BaseWindow
{
    const float StepTime = 0.5f;
    /// <summary>
    /// Time set aside for the experience or healing bars before the next step of RevealProgress may
    /// start.
    /// </summary>
    const float BarsTime = 1.5f;

    /// <summary>False only for the popup of automatic battles, which has its own animation.</summary>
    [Authored("reveals")]
    bool _isNeedAnimate = true;

    [Authored("emblem")]
    protected CanvasGroup _imageCanvasGroup;

    [Authored("rewards")]
    protected CanvasGroup _rewardsCanvasGroup;

    [Authored("warning")]
    protected SceneObject _warningblock;

    /// <summary>
    /// The optional parts may be missing only where _isNeedAnimate is false: Started and Anim use
    /// several of them without a null check.
    /// </summary>
    [Authored("heroes"), Optional]
    CanvasGroup _units;

    [Authored("stage"), Optional]
    Room _winnerList;

    [Authored("ways"), Optional]
    CanvasGroup _buttons;

    [Authored("wayOut"), Optional]
    Button _leaveButton;

    [Authored("enemy"), Optional]
    CanvasGroup _enemyNameCanvasGroup;

    [Authored("chestBar"), Optional]
    Box _chestScroll;

    [Authored("calibrationBar"), Optional]
    Box _calibrationScroll;

    [Authored("chest"), Optional]
    Transform _activeChestTransform;

    [Authored("sound"), Optional]
    EventReference _showSoundEvent;
    protected BattleEnd _battleEnd;
    protected CacheDataController _cache;
    /// <summary>
    /// The sequence that is running now. Anim, RevealProgress and the automatic battle popup each
    /// store theirs here, so that hiding the window can kill it.
    /// </summary>
    protected Sequence _revealSequence;
    BattleStarterController _battleStarter;
    LadderController _ladderController;
    LadderPlayerData _ladder;
    RateUsService _rateUsService;
    IPrefsStorageController _prefsStorage;
    GrindDoubleRewardNotificationData.Factory _doubledRewardFactory;
    NotificationController _notifications;
    RewardModel _rewards;
    /// <summary>
    /// Handle of the sound started last. Each PlaySound replaces it, so StopSound reaches only the
    /// latest sound.
    /// </summary>
    AudioEventInstanceWrapper _showSoundInstance;
    /// <summary>
    /// Set by the last callback of RevealProgress. Until then, an animated screen swallows the back
    /// button.
    /// </summary>
    bool _showAnimEnded;
    /// <summary>
    /// Set when FillLadderBar first runs. From then on, late ladder data must fill the bar again.
    /// </summary>
    bool _isLadderBarFilled;

    /// <summary>Whether the shop opens as soon as an automatic battle's popup has closed.</summary>
    bool _isCloseAutoBattlePopup;
    float _preBattleChestProgress;
    int _preBattleDailyChestProgress;

    [Inject]
    void Construct(
        BattleEnd battleEnd,
        LadderController ladderController,
        LadderStorage ladderStorage,
        CacheDataController cache,
        RateUsService rateUsService,
        IPrefsStorageController prefsStorage,
        GrindDoubleRewardNotificationData.Factory doubledNoteFactory,
        NotificationController notifications,
        BattleStarterController battleStarter,
        RewardModel rewards
    )
    {
        _rewards = rewards;
        _battleStarter = battleStarter;
        _battleEnd = battleEnd;
        _ladderController = ladderController;
        _ladder = ladderStorage.LadderPlayerData;
        _cache = cache;
        _rateUsService = rateUsService;
        _prefsStorage = prefsStorage;
        _doubledRewardFactory = doubledNoteFactory;
        _notifications = notifications;
        // These copies must be taken before Started requests new ladder data, because _ladder is
        // read again later for the new values. Without them, there would be no starting point for
        // the chest bar and no way to tell that calibration ended with this battle.
        _preBattleChestProgress = _ladder.ChestWinsSliderProgress;
        _preBattleDailyChestProgress = _ladder.ChestLimitsCount;
        battleEnd.PrebattleCalibrationState = _ladder.CalibrationState;
        battleEnd.PreBattleLadderLeague = _ladder.LeagueData;
    }

    protected override void Started()
    {
        base.Started();
        _ladderController.UpdateAllLadderData(onUpdateComplete: null, LADDER_UPDATED);
        // The popup for automatic battles sets its own starting values in PrepareShow.
        if (!_isNeedAnimate)
            return;

        _imageCanvasGroup.Transform.LocalScale = Vector3.Zero;
        _enemyNameCanvasGroup.Alpha = 0;
        _units.Alpha = 0;
        _rewardsCanvasGroup.Alpha = 0;
        _imageCanvasGroup.Alpha = 0;
        // Starts at the value from before the battle, so that FillLadderBar has a difference to
        // animate.
        _chestScroll.FillAmount = _preBattleChestProgress;
        _calibrationScroll.FillAmount = _ladder.CalibrationBattleProgress;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // This is a virtual call: an override's subscriptions are also made here, before the rest
        // of its own PrepareShow runs.
        Subscribe();

        // Scales the list of winners down if the window is too small for it. The list contains the heroes who gain
        // experience or are healed.
        int winners = _battleEnd.IsWin ? Math.Max(_battleEnd.ExpData.Count, _battleEnd.HealData.Count) : 0;
        // A hero can be in both lists, so the longer one counts: three entries with experience and
        // two with healing give 3, not 5. A defeat gives 0. Without a list in the scene, nothing
        // is assigned.
        _winnerList?.Needed = VictoryLine.GetRequiredSize(winners, isPortrait: false);
        _winnerList?.NeededInPortrait = VictoryLine.GetRequiredSize(winners, isPortrait: true);

        if (!_showSoundEvent.IsNull)
            PlaySound(_showSoundEvent);
    }

    protected void PlaySound(EventReference sound) =>
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(sound, out _showSoundInstance));

    protected void StopSound() => _showSoundInstance?.StopIfPlaying(immediate: false);

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        CheckRateUsOpportunity();
        if (_isNeedAnimate)
            Anim();
    }

    protected override void Destroyed()
    {
        StopSound();
        base.Destroyed();
    }

    /// <summary>Clicks the button that leaves the screen. The tutorial may have changed what it does.</summary>
    public override bool HandleBackButton()
    {
        // Only the popup for automatic battles is not animated here. It checks itself whether it is busy.
        bool isBusy = !_showAnimEnded || _battleStarter.BattleStartInProgress.Value;
        // Returning true uses up the key press without leaving.
        if (_isNeedAnimate && isBusy)
            return true;

        // The pattern also covers a missing button. False reports that the key press was not
        // handled.
        if (_leaveButton is not { IsActiveAndEnabled: true })
            return false;
        _leaveButton.Click();
        return true;
    }

    /// <summary>
    /// Disables the buttons while the next battle is starting. Otherwise the player could also leave, and the map would
    /// open while the battle scene changes.
    /// </summary>
    protected override void Frame()
    {
        base.Frame();
        _buttons?.BlocksRaycasts = !_battleStarter.BattleStartInProgress.Value;
    }

    /// <summary>
    /// Runs on each PrepareShow. Overrides must call it, or the ladder events and the clean-up on
    /// hiding are lost.
    /// </summary>
    protected virtual void Subscribe()
    {
        Subscribe(TRY_OPEN_CHEST_REWARD, OpenLadderChest);
        Subscribe(LADDER_CHEST_UPDATED, UpdateChestBar);
        Subscribe(LADDER_UPDATED, OnLadderUpdated);
        RunWhenHidden(ClearAnimationTimers);
    }

    // ---- buttons ----

    public void GoToPvPScreen()
    {
        // The flag is stored before the event is raised, so that it is already there when the PvP
        // screen opens.
        _cache.AddCacheData(UIConst.IS_NEED_START_PVP_SEARCH, true);
        Raise(SHOW_PVP_SCREEN_VIEW);
    }

    /// <summary>
    /// Opens the chest of the mission. When the chest is closed, this screen closes too, unless the victory has reached
    /// a stage whose content must be downloaded first.
    /// </summary>
    public void OpenMissionChest()
    {
        // Subscribed before the chest opens, so that its closing cannot be missed. The handler
        // unsubscribes itself; the disposal covers the case that this screen is hidden first.
        DisposeWhenHidden(_uiMessenger.Subscribe(REWARDS_COLLECTED, OnMissionChestClosed));
        _rewards.OpenChest(_battleEnd.GetPveChestEventName());
    }

    public void ShowResourceError() =>
        DialogWindow.Instance.ShowNotEnoughResourcesError(
            "dialogue.no_resources_title",
            "error_no_money",
            () => Raise(SHOW_SHOP_SCREEN_VIEW),
            () => GameEventMessage.SendBack(),
            "currency"
        );

    public virtual void GoToShop()
    {
        // Set before going back, because OnEnterNodeMessageReceive checks it when the map is
        // reached.
        _isCloseAutoBattlePopup = true;
        GameEventMessage.SendBack();
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        bool hasReturnedToMap = message is { isStarted: false, Node.Name: "MapScreenNode" };
        bool mustOpenShop = _battleEnd.IsAutoBattle && _isCloseAutoBattlePopup; // set by GoToShop
        if (mustOpenShop && hasReturnedToMap)
        {
            // Reset first, so that the next return to the map does not open the shop again.
            _isCloseAutoBattlePopup = false;
            Raise(SHOW_SHOP_SCREEN_VIEW);
        }
    }

    void OpenLadderChest() =>
        _ladderController.RequestChestReward(() =>
        {
            // Set only when the reward request calls back, and before the event, so that listeners
            // read the new state.
            _battleEnd.IsChestRewardCollected = true;
            Raise(BATTLE_RESULTS_DATA_UPDATED);
        });

    void UpdateChestBar() => _chestScroll?.FillAmount = _ladder.ChestWinsSliderProgress;

    /// <summary>Called when new ladder data has arrived. On a slow connection, this is later than the reveal.</summary>
    void OnLadderUpdated()
    {
        // Data that arrives before the bar's turn needs no action, as FillLadderBar reads the
        // current values when the timeline reaches it.
        if (_isLadderBarFilled)
            FillLadderBar();
    }

    void OnMissionChestClosed(UIMessage message)
    {
        _uiMessenger.Unsubscribe(REWARDS_COLLECTED, OnMissionChestClosed);
        bool hasNewStage = _battleEnd.IsNeedShowDownloadContentWarningButton;
        if (hasNewStage)
            _battleEnd.RemoveChest();
        Raise(hasNewStage ? BATTLE_RESULTS_DATA_UPDATED : BATTLE_RESULT_CLOSE);
    }

    void CheckRateUsOpportunity()
    {
        // Saves at most one reason. A won boss mission comes first; a PvP battle counts only if
        // the chest count copied before it was 1 and a chest reward is available now.
        if (!_rateUsService.IsRateUsAvailable())
            return;
        if (_battleEnd.CurrentMission is PVEBossMission && _battleEnd.IsWin)
            _prefsStorage.SaveInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED, UIConst.RATE_US_REASON_BOSS);
        else if (_battleEnd.IsPvP && _preBattleDailyChestProgress == 1 && _ladder.IsChestRewardAvailable)
            _prefsStorage.SaveInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED, UIConst.RATE_US_REASON_PVP_CHEST);
    }

    // ---- the animation ----

    /// <summary>Reveals the parts of the screen one after the other.</summary>
    void Anim()
    {
        var reveal = new Sequence().Unscaled().OwnedBy(this);
        _revealSequence = reveal;
        // Seconds from the start of the sequence. In PvP, the emblem comes at 1, the rewards at
        // 1.5, the bar, enemy name and heroes at 2, and the buttons at 2.5. Outside PvP and
        // without rewards, that step is skipped, so the heroes come at 1.5 and the buttons at 2.
        float at = 1;
        reveal
            .Insert(at, _imageCanvasGroup.Transform.ScaleTo(1, StepTime, Ease.OutBack))
            .Insert(at, _imageCanvasGroup.FadeTo(1, StepTime));
        at += StepTime;

        if (!_battleEnd.IsAutoBattle && _battleEnd.IsRewardsDoubled)
            reveal.InsertCallback(at, NotifyDoubledRewards);
        if (_battleEnd.RewardsCount > 0 || _battleEnd.IsPvP)
        {
            reveal.Insert(at, _rewardsCanvasGroup.FadeTo(1, StepTime));
            at += StepTime;
        }
        if (_battleEnd.IsPvP)
            reveal.InsertCallback(at, FillLadderBar).Insert(at, _enemyNameCanvasGroup.FadeTo(1, StepTime));

        reveal
            .Insert(at, _units.FadeTo(1, StepTime))
            .InsertCallback(at + StepTime, ShowButtons)
            .InsertCallback(at + StepTime, RevealProgress);
    }

    /// <summary>
    /// Plays the last part of the animation. A full chest pulses first; whether it is full is not known earlier.
    /// </summary>
    void RevealProgress()
    {
        var reveal = new Sequence().Unscaled().OwnedBy(this);
        _revealSequence = reveal;
        // Counts from zero again, as this is a new sequence. With a full chest, experience and
        // healing, the chest pulses until 0.5, the bars start at 1 and 2.5, and the back button is
        // unlocked at 4. With none of them, it is unlocked at 0.5.
        float at = 0;
        bool isChestFull = _ladder.ChestWinsCount.Value == _ladder.ChestWinsTarget.Value;
        if (_battleEnd.IsPvP && isChestFull)
        {
            reveal
                .Append(_activeChestTransform.ScaleTo(1.25f, StepTime / 2, Ease.OutSine))
                .Append(_activeChestTransform.ScaleTo(1, StepTime / 2, Ease.InSine));
            at += StepTime;
        }

        // One hero with something to animate is enough to add the step; the callback then goes
        // through the whole list.
        if (_battleEnd.ExpData.Exists(hero => hero.IsNeedAnimate))
        {
            reveal.InsertCallback(
                at + StepTime,
                () => _battleEnd.ExpData.ForEach(hero => hero.AnimateExpProgressBar())
            );
            at += BarsTime;
        }

        if (_battleEnd.HealData.Exists(hero => hero.IsNeedShowHealText))
        {
            reveal.InsertCallback(
                at + StepTime,
                () => _battleEnd.HealData.ForEach(hero => hero.AnimateExpProgressBar())
            );
            at += BarsTime;
        }

        reveal.InsertCallback(at + StepTime, () => _showAnimEnded = true);
    }

    /// <summary>Fills the bar of the chest or calibration. The new values arrive during the animation.</summary>
    void FillLadderBar()
    {
        _isLadderBarFilled = true;
        bool isLeagueKnown = _ladder.CalibrationState == AccountLadderState.PLAYING;
        // The state from before the battle chooses the bar. If this battle ended calibration, the
        // calibration bar still fills, up to 1. The chest bar moves only upwards: from 0.4 to 0.6
        // it is animated, from 0.8 to 0 it stays.
        if (_battleEnd.PrebattleCalibrationState != AccountLadderState.PLAYING)
            Fill(_calibrationScroll, isLeagueKnown ? 1 : _ladder.CalibrationBattleProgress);
        else if (_preBattleChestProgress < _ladder.ChestWinsSliderProgress)
            Fill(_chestScroll, _ladder.ChestWinsSliderProgress);

        // Starts from the bar's present fill, so a second call after late data continues from
        // there instead of jumping back.
        void Fill(Box bar, float share) =>
            Tween.To(() => bar.FillAmount, value => bar.FillAmount = value, share, StepTime).Unscaled().OwnedBy(this);
    }

    void NotifyDoubledRewards()
    {
        foreach (var item in _battleEnd.Rewards)
            if (item is not EloRatingItem)
                _notifications.ShowSideNotification(
                    _doubledRewardFactory.Create(CraftNotificationType.GrindDoubleReward, item)
                );
    }

    void ShowButtons()
    {
        // The model is brought up to date before the event, and missed rewards are checked before
        // the warning flag is read.
        _battleEnd.IsShowBattleButtons = true;
        if (_battleEnd.IsWin)
            _battleEnd.CheckMissedRewards();
        _warningblock.SetActive(_battleEnd.IsNeedShowWarningBlock);
        Raise(BATTLE_RESULTS_DATA_UPDATED);
    }

    void ClearAnimationTimers()
    {
        // Killed without completing, so callbacks not yet reached, such as ShowButtons, do not run
        // on a hidden screen.
        _revealSequence?.Kill();
        _battleEnd.ExpData.ForEach(hero => hero.Dispose());
    }
}
