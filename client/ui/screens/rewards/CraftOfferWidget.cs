/*
 * Runs the window in which the player accepts or declines an offered craft result. ShowWidget
 * takes the offer from the current reward, then starts the animation, the timer and the
 * subscription to server time. An answer, a visit to the shop or the end of the time each lead to
 * Close, which sends the back step, and HideWidget then stops the timer. _timeSubscription also
 * marks the widget as shown: without it, Close sends nothing and StopTimer does nothing.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Logging;
using Korvo.Net;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the offer of a better craft result, until the player has decided or the time is up.</summary>
public sealed class CraftOfferWidget : Component
{
    const string TimerId = "offer_timer";
    const float HiddenY = -1000;

    [Authored("rarityUp")]
    CanvasGroup _rarityUpMainGroupCanvasGroup;

    [Authored("pot")]
    RectTransform _potTransform;

    [Authored("potGlow")]
    CanvasGroup _potGlowCanvasGroup;

    [Authored("beam")]
    CanvasGroup _verticalGlowCanvasGroup;

    [Authored("leftover")]
    CanvasGroup _realResultCanvasGroup_failed;

    [Authored("failure")]
    CanvasGroup _failCanvasGroup;

    [Authored("take")]
    CanvasGroup _takeResultButtonCanvasGroup;

    [Authored]
    RectTransform _mergeAcceptedTransform;

    [Authored]
    RectTransform _craftAcceptedTransform;
    float _animDuration = 0.5f;

    OfferController _offerController;
    CacheDataController _cacheDataController;
    TimerController _timerController;
    UIMessenger _uiMessenger;
    RewardModel _rewardModel;
    ShopStorage _shopStorage;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    OfferItem _currentOffer;
    Sequence _animationSequence;
    IDisposable _timeSubscription;
    /// <summary>
    /// Set by Close before it sends the back step, so that IsCanCloseWidget permits closing even
    /// with seconds left on the offer.
    /// </summary>
    bool _isCanForceClose;
    /// <summary>
    /// Set by the first answer and reset only by ShowWidget, so later taps on accept, decline or
    /// shop have no effect.
    /// </summary>
    bool _isAnswered;

    [Inject]
    void Construct(
        OfferController offers,
        CacheDataController cache,
        TimerController timers,
        UIMessenger uiMessenger,
        RewardModel rewards,
        ShopStorage shop,
        TimeoutedPopupsHandler questions
    )
    {
        _offerController = offers;
        _cacheDataController = cache;
        _timerController = timers;
        _uiMessenger = uiMessenger;
        _rewardModel = rewards;
        _shopStorage = shop;
        _timeoutedPopupsHandler = questions;
    }

    /// <summary>
    /// Whether the back button can close the offer. False while a reply from the server is expected: the reply closes
    /// the front window, which would then be a different one.
    /// </summary>
    public bool IsCanCloseWidget =>
        _isCanForceClose || !_isAnswered && _currentOffer is not { IsClosed: false, SecondsToEnd: > 0 };

    /// <summary>
    /// RewardPopupView calls this after HideWidget, so hiding must leave _currentOffer in place.
    /// Without an offer, the craft transform is returned.
    /// </summary>
    public RectTransform GetFlyingItemsTransform() =>
        _currentOffer is { IsMerge: true } ? _mergeAcceptedTransform : _craftAcceptedTransform;

    /// <summary>
    /// Can run more than once on the same widget, because the popup calls it both when the layout
    /// is added and when it prepares to show. It therefore resets both flags and replaces the timer
    /// instead of adding one.
    /// </summary>
    public void ShowWidget()
    {
        _isCanForceClose = false;
        _isAnswered = false;
        // Null for a reward of another type. Then no timer or subscription starts.
        _currentOffer = (_rewardModel.CurrentReward as CraftOfferRewardData)?.OfferItem;
        if (_currentOffer == null)
            return;

        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_OFFER_CACHE_NAME, _currentOffer);
        if (_currentOffer.IsMerge)
            PlayMergeResult();
        else
            PlayRarityUpAnimation();

        UpdateOfferTimer();
        // Keeps an existing subscription when the widget is shown again without having been
        // hidden. After StopTimer the field is null, so a new one is made.
        _timeSubscription ??= _uiMessenger.Subscribe(GameEvents.SERVER_TIME_UPDATED, OnServerTimeUpdated);
    }

    /// <summary>
    /// Both tweens start at 0, so the panel fades while it slides out. A merge offer has no closing
    /// animation here, but its timer is stopped as well.
    /// </summary>
    public void HideWidget()
    {
        if (_currentOffer is { IsMerge: false })
            RestartSequence()
                .Insert(0, _rarityUpMainGroupCanvasGroup.FadeTo(0, _animDuration, Ease.OutCubic))
                .Insert(0, SlidePanel(HiddenY));
        StopTimer();
    }

    public void AcceptOffer()
    {
        if (_isAnswered)
            return;

        // Only a price part in rubies needs a confirmation; with other prices the offer is
        // accepted at once. Cancelling the question leaves the offer open and unanswered.
        var rubies = _currentOffer.Price.Find(part => part.ItemId == PlayerCurrencies.HARD);
        if (rubies == null)
            Accept();
        else
            _timeoutedPopupsHandler.TryShowUseRubies(
                rubies.ItemCount,
                onOk: Accept,
                onCancel: null,
                onShop: OnShopButtonClicked
            );

        void Accept() => AnswerOffer(isAccepted: true);
    }

    public void DeclineOffer() => AnswerOffer(isAccepted: false);

    /// <summary>
    /// Does not count as an answer: _isAnswered stays false and the offer is not completed.
    /// </summary>
    public void OnShopButtonClicked()
    {
        if (_isAnswered)
            return;

        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);
        Close();
        _uiMessenger.Raise(SHOW_SHOP_SCREEN_VIEW);
        _offerController.AddMainScreenWaiter(); // Shows the offer again when the player returns to the town.
    }

    protected override void Destroyed() => StopTimer();

    void AnswerOffer(bool isAccepted)
    {
        if (_isAnswered)
            return;

        // Set before the request, so that a second tap cannot send another answer while the first
        // awaits its reply. Close runs as the callback of CompleteOffer.
        _isAnswered = true;
        _currentOffer.CloseOffer(isAccepted);
        _offerController.CompleteOffer(_currentOffer, Close);
    }

    /// <summary>
    /// Can be reached twice, for example by the timeout and then by a late reply. Once hiding has
    /// stopped the timer, the second call ends at the check of the subscription.
    /// </summary>
    void Close()
    {
        _isCanForceClose = true;
        // If this window is already closing, going back would close a different window.
        if (_timeSubscription == null)
            return;

        // Removes this window from the history, because going back may close only the question about rubies above it.
        Channel.Send(new ViewDoneMessage(nameof(RewardPopupView)));
        GameEventMessage.SendBack(Object);
    }

    /// <summary>
    /// Stops the old timer first, because this runs again at every update of the server time and
    /// would otherwise leave several timers running. With 10 seconds left, the new timer runs for
    /// 11. With 0 left none is added, and the window waits for the player.
    /// </summary>
    void UpdateOfferTimer()
    {
        _timerController.StopTimerGroup(UIConst.CRAFT_OFFER_TIMERS_NAME);
        int seconds = _currentOffer.SecondsToEnd;
        if (seconds > 0)
            _timerController.AddTimer(
                TimerId,
                seconds + 1, // because the seconds were rounded down
                CloseOfferByTimeout,
                timerGroup: UIConst.CRAFT_OFFER_TIMERS_NAME
            );
    }

    void CloseOfferByTimeout(object payload)
    {
        Close();
        _offerController.AddOfferToRewardModel();
    }

    void OnServerTimeUpdated(UIMessage message)
    {
        try
        {
            UpdateOfferTimer();
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.REMOTE, $"Craft offer popup UI time update exception: {e}");
        }
    }

    /// <summary>
    /// Called on hiding and again on destruction. The check makes the second call return early, so
    /// it does not stop a timer started since under the same group name.
    /// </summary>
    void StopTimer()
    {
        if (_timeSubscription == null)
            return;

        _timerController.StopTimerGroup(UIConst.CRAFT_OFFER_TIMERS_NAME);
        _timeSubscription.Dispose();
        _timeSubscription = null;
    }

    /// <summary>
    /// Starts transparent at y -1000. The slide takes 0.5 seconds; the fade begins at StepTime and
    /// lasts 0.5 minus StepTime, so both end together. StepTime must stay below _animDuration.
    /// </summary>
    void PlayRarityUpAnimation()
    {
        _rarityUpMainGroupCanvasGroup.SetPose(alpha: 0, scale: 1, new(0, HiddenY));
        RestartSequence()
            .Insert(0, SlidePanel(0))
            .Insert(
                MergeAnimations.StepTime,
                _rarityUpMainGroupCanvasGroup.FadeTo(1, _animDuration - MergeAnimations.StepTime, Ease.OutCubic)
            );
    }

    void PlayMergeResult() =>
        RestartSequence()
            .RaisePot(_potTransform, 191, _verticalGlowCanvasGroup, _potGlowCanvasGroup)
            .EjectLeftover(_realResultCanvasGroup_failed, -59, _failCanvasGroup, _takeResultButtonCanvasGroup);

    Motion SlidePanel(float y) =>
        _rarityUpMainGroupCanvasGroup.Object.Rect.SlideTo(new(0, y), _animDuration, Ease.OutCubic);

    /// <summary>
    /// Kills the running sequence first, so that closing during the opening animation does not
    /// leave two sequences moving the same panel.
    /// </summary>
    Sequence RestartSequence()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OwnedBy(this);
        return _animationSequence;
    }
}
