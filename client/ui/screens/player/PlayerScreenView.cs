/*
 * Shows the player's profile and passes his requests on to other windows, mostly by filling the
 * shared cache and then raising an event. Statistics are requested at each show and again after an
 * attempt to collect a reward, and listeners are told only when the answer is there. Collecting
 * takes the longest path: the achievement comes from the cache, its card supplies the start of the
 * flight, and the storage's callback finishes the work if the window still exists.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Extensions;
using Korvo.Game.Achievements;
using Korvo.Game.Player;
using Korvo.Game.PlayerStatistics;
using Korvo.Game.Shop;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's own profile. One page shows his progress, the other his achievements.</summary>
public sealed class PlayerScreenView : BaseWindow
{
    [Authored("switch")]
    CraftModeSwitchComponent _modeSwitchComponent;

    [Authored("pages")]
    List<SceneObject> _tabs = [];

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    [Authored("list")]
    SceneObject _achievementsSpawner;

    CacheDataController _cacheDataController;
    PlayerAccountInfo _playerAccountInfo;
    ClansStorage _clansStorage;
    PlayerStatisticsStorage _playerStatistics;
    AchievementsStorage _achievementsStorage;
    ShopStorage _shopStorage;

    [Inject]
    void Construct(
        CacheDataController cache,
        PlayerAccountInfo accountInfo,
        ClansStorage clans,
        PlayerStatisticsStorage playerStatistics,
        AchievementsStorage achievements,
        ShopStorage shopStorage
    )
    {
        _shopStorage = shopStorage;
        _cacheDataController = cache;
        _playerAccountInfo = accountInfo;
        _clansStorage = clans;
        _playerStatistics = playerStatistics;
        _achievementsStorage = achievements;
    }

    protected override void Created()
    {
        base.Created();
        // This subscription is made once and tied to the object, unlike the one in PrepareShow,
        // which is made for each show.
        _uiMessenger.Subscribe(COLLECT_ACHIEVEMENT, TryTakeAchievement).AddTo(Object);
        SetTabMode(isSecondTabActive: false);
    }

    public override void PrepareShow()
    {
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        RequestStatistics();
    }

    void RequestStatistics() => _playerStatistics.RequestStatisticsFromServer(() => Raise(PLAYER_STATISTICS_UPDATED));

    public void SetTabMode(bool isSecondTabActive)
    {
        _modeSwitchComponent.SetActiveMode(isSecondTabActive);
        // The pages are told apart by their position in the list: false shows page 0, true shows
        // page 1, and a page at any other index would stay hidden.
        int activeIndex = isSecondTabActive ? 1 : 0;
        foreach (var (index, page) in _tabs.Index())
            page.SetActive(index == activeIndex);
    }

    public void TryChangeName()
    {
        if (_playerAccountInfo.IsNameChangeProhibited.Value)
            Error.ShowError("error.change_name_prohibited");
        else
            Raise(SHOW_CHANGE_NAME_NODE);
    }

    public void ShowDefaultPremiumDescription()
    {
        if (_shopStorage.IsHasSuperpremium())
            ShowSuperPremiumDescription();
        else
            ShowPremiumDescription();
    }

    public void ShowPremiumDescription() => ShowDescription("premium");

    public void ShowSuperPremiumDescription() => ShowDescription("super_premium");

    /// <summary>
    /// The status counts only for a player with superpremium. Without it,
    /// ShowDefaultPremiumDescription passes "premium", but the bank popup opens and the cache is
    /// left untouched.
    /// </summary>
    void ShowDescription(string status)
    {
        if (!_shopStorage.IsHasSuperpremium())
        {
            Raise(SHOW_PREMIUM_BANK_DESCRIPTION_POPUP_VIEW);
            return;
        }

        // The status is stored before the event is raised, so that a handler that runs at once can
        // read it.
        _cacheDataController.AddCacheData(UIConst.CURRENT_PREMIUM_DESCRIPTION_DATA, status);
        Raise(SHOW_PREMIUM_DESCRIPTION_POPUP_VIEW);
    }

    public void ShowAboutClanPopup()
    {
        var clan = _clansStorage.PlayerClan;
        if (clan == null)
            return;

        _cacheDataController.AddCacheData(UIConst.SELECTED_CLAN_ENTITY, clan);
        Raise(SHOW_ABOUT_CLAN_POPUP_VIEW);
    }

    /// <summary>
    /// Collects the reward of an achievement. When the server has confirmed it, the reward flies from the card to its
    /// counter.
    /// </summary>
    void TryTakeAchievement(UIMessage message)
    {
        var achievement = _cacheDataController.GetData<AchievementItem>(UIConst.ACHIEVEMENT_CACHE_NAME);
        // The pattern fails for null as well, so an empty cache entry and an achievement without
        // the glow both end here.
        if (achievement is not { IsNeedShowGlow: true })
            return;

        var card = _achievementsSpawner
            .GetComponentsInChildren<AchievementWidget>()
            .FirstOrDefault(widget => widget.GetComponent<SubDataViewModel>().Object == achievement);
        // The start is fixed before the request, so the reply does not need the card any more. If
        // no card shows this achievement, the flight starts from the list itself.
        var start = _flyItemComponent.CreateStartPointData(card?.GetRewardTransform() ?? _achievementsSpawner.Rect);
        card?.DisableCollectButton();

        _achievementsStorage.TakeAchievement(
            achievement,
            isTaken =>
            {
                // The window may have been destroyed while the request was under way.
                if (!IsAlive)
                    return;

                // Only the first reward flies, and an empty list matches nothing. The update and
                // the new request below also follow a refusal.
                if (isTaken && achievement.Reward is [var reward, ..])
                    _flyItemComponent.CreateFlyingItem(reward, start);
                Raise(ACHIEVEMENTS_UPDATED);
                RequestStatistics(); // Some rewards are included in the statistics.
            }
        );
    }
}
