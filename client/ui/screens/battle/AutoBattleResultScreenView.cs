namespace Korvo.UI.Window;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shown instead of the fight in an automatic battle. The popup waits for the result, shows the rewards or the defeat,
/// and lets the player repeat the battle.
/// </summary>
public sealed class AutoBattleResultScreenView : BattleResultScreenView
{
    const float FadeTime = 0.5f;
    const float ButtonsFadeTime = 0.3f;
    const float FlightTime = 0.5f;

    [Authored("buttons")]
    CanvasGroup _buttonsGroup;

    [Authored("wait")]
    CanvasGroup _waitObjectGroup;

    [Authored("loss")]
    CanvasGroup _loseImageGroup;

    [Authored("win")]
    CanvasGroup _content;

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    [Authored("list")]
    PrefabsDataView _rewardSpawner;

    [Authored("progress")]
    GrindProgressNonDataViewComponent _progressBar;

    [Authored("winSound")]
    EventReference _winSound;

    /// <summary>A shorter sound, for each further victory while the popup is open.</summary>
    [Authored("winAgainSound")]
    EventReference _winAgainSound;

    [Authored("lossSound")]
    EventReference _lossSound;
    CampaignStorage _campaignStorage;
    GrindBattlesStorage _grindBattlesStorage;
    BattleMessenger _battleMessenger;
    TransformsController _transformsController;
    PlayerCurrencies _playerCurrencies;
    ShopStorage _shopStorage;
    Action _afterHideAction;
    IDisposable _flyEndDelayTimer;

    /// <summary>True while the popup waits for a result or reveals it.</summary>
    bool _inBattleAnimation;

    /// <summary>Whether the progress bar may be updated. If it changed earlier, it would reveal the result.</summary>
    bool _progressUpdateAvailable;

    /// <summary>Whether no reward could fly at the first try, so that they fly when the reward list is complete.</summary>
    bool _secondTryFly;
    bool _showAnimationCompleted;
    bool _hasWon;

    [Inject]
    void ConstructAuto(
        CampaignStorage campaignStorage,
        GrindBattlesStorage grindBattlesStorage,
        BattleMessenger battleMessenger,
        TransformsController transformsController,
        PlayerCurrencies playerCurrencies,
        ShopStorage shopStorage
    )
    {
        _campaignStorage = campaignStorage;
        _grindBattlesStorage = grindBattlesStorage;
        _battleMessenger = battleMessenger;
        _transformsController = transformsController;
        _playerCurrencies = playerCurrencies;
        _shopStorage = shopStorage;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        Raise(HIDE_SIDE_MENU);
        _showAnimationCompleted = false;
        _hasWon = false;
        WaitForResult();
        _progressBar.UpdateData(_grindBattlesStorage);
        _buttonsGroup.Alpha = 0;
        _rewardsCanvasGroup.Alpha = 0;
        _content.Alpha = 0;
        _loseImageGroup.Alpha = 0;
        _imageCanvasGroup.Alpha = 0;
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        _showAnimationCompleted = true;
        // The server may have refused the battle before the popup could close.
        OnAutoBattleErrorCacheChanged(
            UIConst.AUTOBATTLE_ERROR_CACHE_NAME,
            _cache.GetData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME)
        );
    }

    protected override void HideAnimationComplete()
    {
        _gameMessenger.RaiseEvent(new SetAdditionalCurrenciesSignal([]));
        base.HideAnimationComplete();

        // If the server refused the battle, its message is shown once, after this popup has closed.
        var showError = _afterHideAction;
        _afterHideAction = null;
        _cache.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, data: null);
        showError?.Invoke();
    }

    public override bool HandleBackButton() => _inBattleAnimation || base.HandleBackButton();

    protected override void Subscribe()
    {
        base.Subscribe();
        DisposeWhenHidden(_battleMessenger.Subscribe<BattleCompletedSignal>(BattleCompleted));
        Subscribe(UPDATE_MISSION_SCREEN, UpdateMissionData);
        _rewardSpawner.OnCompleteUpdate += RewardsOnCompleteUpdate;
        RunWhenHidden(() => _rewardSpawner.OnCompleteUpdate -= RewardsOnCompleteUpdate);
        _cache.SubscribeOnUpdate(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, OnAutoBattleErrorCacheChanged);
        RunWhenHidden(() =>
            _cache.UnsubscribeOnUpdate(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, OnAutoBattleErrorCacheChanged)
        );
        RunWhenHidden(CancelReveal);
        RunWhenHidden(AllowMissionSelection);
    }

    /// <summary>
    /// Lets other screens select a mission, unless the battle was started on the map, which does this when it closes.
    /// </summary>
    void AllowMissionSelection()
    {
        bool isMapShown = View.Find("MapScreenView") is { IsHidden: false };
        if (!isMapShown)
            _campaignStorage.ResetAutoBattleStatus();
    }

    void CancelReveal()
    {
        _revealSequence?.Kill();
        _flyEndDelayTimer?.Dispose();
        StopSound();
        ReleaseCurrencies();
    }

    void UpdateMissionData()
    {
        if (_progressUpdateAvailable)
            _progressBar.UpdateData(_grindBattlesStorage);
    }

    void OnAutoBattleErrorCacheChanged(string name, object value)
    {
        if (value is not Action showError)
            return;
        _afterHideAction = showError;
        Close();
    }

    /// <summary>Opens the shop for what is missing for another battle: food, or otherwise tickets.</summary>
    public override void GoToShop()
    {
        Close();
        _afterHideAction = null;
        bool hasEnoughFood = _grindBattlesStorage.RequiredBreadIsAvailable();
        _shopStorage.TrySelectMainCategory(
            hasEnoughFood ? UIConst.SHOP_CATEGORY_TICKETS_ID : UIConst.SHOP_CATEGORY_CURRENCY_ID
        );
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    void Close()
    {
        if (!_showAnimationCompleted)
            return;
        _inBattleAnimation = false;
        GameEventMessage.SendBack();
    }

    // ---- waiting for the result ----

    /// <summary>Called when the player has started the same battle again.</summary>
    public void ShowWait()
    {
        var fade = RestartSequence().Insert(0, _buttonsGroup.FadeTo(0, ButtonsFadeTime));
        foreach (var part in (CanvasGroup[])[_imageCanvasGroup, _loseImageGroup, _rewardsCanvasGroup, _content])
            fade.Insert(0, part.FadeTo(0, FadeTime));
        _secondTryFly = false; // The rewards that should fly are no longer shown.
        ReleaseCurrencies();
        WaitForResult();
    }

    /// <summary>
    /// Waits for the next result. Until then, the bar at the top shows the currencies without the price of the battle.
    /// The rewards are added only when they have flown there.
    /// </summary>
    void WaitForResult()
    {
        _playerCurrencies.DisableAutoUpdate(_grindBattlesStorage.CurrentMission?.AutoBattlePrice ?? []);
        Raise(CURRENCY_SCREEN_SET_UPDATED);
        StopSound();
        _battleEnd.ClearPreviousMissedRewards();

        _warningblock.SetActive(false);
        _content.BlocksRaycasts = false;
        _buttonsGroup.BlocksRaycasts = false;
        _buttonsGroup.Interactable = false;
        _waitObjectGroup.Alpha = 1;
        _waitObjectGroup.Object.SetActive(true);

        _inBattleAnimation = true;
        _progressUpdateAvailable = false;
    }

    // ---- showing the result ----

    void BattleCompleted(BattleCompletedSignal signal)
    {
        PlaySound(
            !_battleEnd.IsWin ? _lossSound
            : _hasWon ? _winAgainSound
            : _winSound
        );
        _hasWon |= _battleEnd.IsWin;

        _buttonsGroup.BlocksRaycasts = true;
        _buttonsGroup.Interactable = true;
        var reveal = RestartSequence()
            .Insert(0, _waitObjectGroup.FadeTo(0, 0.1f))
            .Insert(0, _buttonsGroup.FadeTo(1, ButtonsFadeTime))
            .OnComplete(OnRevealed);

        if (_battleEnd.IsWin)
        {
            _battleEnd.ShowRealRewards();
            _battleEnd.CheckMissedRewards();
            _warningblock.SetActive(_battleEnd.IsNeedShowWarningBlock);
            _content.BlocksRaycasts = true;
            foreach (var part in (CanvasGroup[])[_imageCanvasGroup, _content, _rewardsCanvasGroup])
                reveal.Insert(0, part.FadeTo(1, FadeTime));
            Clock.NextFrame(() => StartFlyRewards(secondTry: true), this);
        }
        else
        {
            _loseImageGroup.Transform.LocalScale = Vector3.Zero;
            reveal
                .Insert(0, _loseImageGroup.Transform.ScaleTo(1, FadeTime, Ease.OutBack))
                .Insert(0, _loseImageGroup.FadeTo(1, FadeTime));
        }

        Raise(GRIND_RESULT_UPDATED);
    }

    void OnRevealed()
    {
        _progressUpdateAvailable = true;
        _progressBar.UpdateData(_grindBattlesStorage);
        _waitObjectGroup.Object.SetActive(false);
        if (_battleEnd.BattleResult == BattleEnd.Lose)
            FinishReveal();
        else
            _flyEndDelayTimer = Clock.After(FlightTime, FinishReveal, this, unscaled: true);
    }

    void FinishReveal()
    {
        ReleaseCurrencies();
        _inBattleAnimation = false;
    }

    /// <summary>Lets the rewards fly to the bar at the top, if it has a counter for them.</summary>
    void StartFlyRewards(bool secondTry)
    {
        bool hasFlown = false;
        foreach (var (index, item) in _battleEnd.Rewards.Index())
        {
            var start = GetTransform($"battle_rewards_child_{index}");
            var target = _transformsController.GetTransform(
                new() { ViewName = "CurrencyScreenView", ObjectName = "screen_resources_" + item.ItemId }
            );
            if (!start || !target)
                continue;

            var flight = _flyItemComponent.CreateStartPointData(start);
            flight.OverrideTargetTransform = target;
            flight.IsRewardDoubled = _battleEnd.IsRewardsDoubled;
            _flyItemComponent.CreateFlyingItem(item, flight);
            hasFlown = true;
        }
        _secondTryFly = secondTry && !hasFlown && _battleEnd.RewardsCount > 0;
    }

    /// <summary>Tries again to let the rewards fly, because their tiles did not exist at the first try.</summary>
    void RewardsOnCompleteUpdate()
    {
        if (_secondTryFly)
            Clock.NextFrame(() => StartFlyRewards(secondTry: false), this);
        _secondTryFly = false;
    }

    Sequence RestartSequence()
    {
        _revealSequence?.Kill(complete: true);
        _flyEndDelayTimer?.Dispose();
        _revealSequence = new Sequence().Unscaled().OwnedBy(this);
        return _revealSequence;
    }

    void ReleaseCurrencies()
    {
        _playerCurrencies.EnableAutoUpdate();
        Raise(CURRENCY_SCREEN_SET_UPDATED);
    }
}
