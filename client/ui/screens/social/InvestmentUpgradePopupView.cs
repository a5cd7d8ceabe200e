/*
 * Sells stages and levels of one investment for gold, with a larger offer for a player who keeps
 * buying levels. Each purchase goes to InvestmentsController with UpdateManyLevelsOffer as its
 * callback, and coins are sent flying. The callback closes the popup at the last level, or else
 * stores a fresh offer in the cache and raises an event. The selected investment must be in the
 * cache before a purchase, and InvestLevelManyTimes reads the offer back from there.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Lets the player pay for an investment: for one stage or one level. After several levels, he can buy more at once.
/// </summary>
public sealed class InvestmentUpgradePopupView : BaseWindow
{
    const string OfferUpdated = "ManyTimesUpgradeDataUpdated";
    const int LevelsAhead = 5;
    const int UpgradesBeforeOffer = 2;
    const int MaxFlyingCoins = 30;

    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    /// <summary>
    /// Counts level purchases since the popup opened or a stage was last bought. It grows by one
    /// per press, even if that press buys several levels, and before the request is sent, so the
    /// callback sees the new value.
    /// </summary>
    int _numberOfConsecutiveUpgrades;
    ItemBase _goldItem;
    CacheDataController _cacheDataController;
    TransformsController _transformsController;
    InvestmentsController _investmentsController;
    ItemFactory _itemFactory;
    ShopStorage _shopStorage;

    [Inject]
    void Construt(
        CacheDataController cacheDataController,
        TransformsController transformsController,
        InvestmentsController investmentsController,
        ItemFactory itemFactory,
        ShopStorage shopStorage
    )
    {
        _cacheDataController = cacheDataController;
        _transformsController = transformsController;
        _investmentsController = investmentsController;
        _itemFactory = itemFactory;
        _shopStorage = shopStorage;
    }

    InvestmentEntity Investment =>
        _cacheDataController.GetData<InvestmentEntity>(UIConst.SELECTED_INVESTMENT_CAHCE_NAME);
    InvestmentUpgradeData Offer =>
        _cacheDataController.GetData<InvestmentUpgradeData>(UIConst.INVESTMENT_UPGRADE_DATA_CAHCE_NAME);

    public override void PrepareShow()
    {
        base.PrepareShow();
        _numberOfConsecutiveUpgrades = 0;
        // An empty offer replaces whatever an earlier opening left in the cache.
        _cacheDataController.AddCacheData(UIConst.INVESTMENT_UPGRADE_DATA_CAHCE_NAME, new InvestmentUpgradeData());
    }

    public void InvestStage()
    {
        _numberOfConsecutiveUpgrades = 0; // Only whole levels count.
        _investmentsController.InvestStageGold(Investment.Id, stageCount: 1, UpdateManyLevelsOffer);
        FlyCoins("StageGoldIcon");
    }

    public void InvestLevel() => InvestLevels(count: 1, "LevelGoldIcon");

    /// <summary>
    /// The count is the distance to the offered level: at level 7 with an offer up to level 12, it
    /// is 5.
    /// </summary>
    public void InvestLevelManyTimes() => InvestLevels(Offer.NewLevel - Investment.Level, "ManyLevelsGoldIcon");

    public void OpenShop()
    {
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
        GameEventMessage.SendBack(Object);
        Raise(SHOW_SHOP_SCREEN_VIEW);
    }

    void InvestLevels(int count, string icon)
    {
        _numberOfConsecutiveUpgrades++;
        _investmentsController.InvestLevelGold(Investment.Id, count, UpdateManyLevelsOffer);
        FlyCoins(icon);
    }

    /// <summary>Offers several levels at once if the player keeps buying them. Closes after the last level.</summary>
    void UpdateManyLevelsOffer()
    {
        // The callback may run when the popup is closing or gone, and must then neither navigate
        // back nor replace the offer.
        if (!IsAlive || ViewState is ViewState.Hidden or ViewState.Hiding)
            return;
        if (Investment.IsMaxLevel)
        {
            GoBackIfOpen();
            return;
        }

        var offer = new InvestmentUpgradeData();
        // The third level purchase in a row is the first to bring an offer. Before that, the empty
        // one is stored, which withdraws any earlier offer.
        if (_numberOfConsecutiveUpgrades > UpgradesBeforeOffer)
        {
            offer.TotalCost = Investment.GetCostForManyLevels(LevelsAhead, out offer.NewLevel);
            // Reaching just the next level would be no more than a single purchase: from level 7,
            // a NewLevel of 8 gives false and 9 gives true.
            offer.IsCanUpgradeManyTimes = Investment.Level + 1 < offer.NewLevel;
        }

        // Stored before the event, so that a listener that reads the cache finds the new offer.
        _cacheDataController.AddCacheData(UIConst.INVESTMENT_UPGRADE_DATA_CAHCE_NAME, offer);
        Raise(OfferUpdated);
    }

    void FlyCoins(string from)
    {
        _goldItem ??= _itemFactory.GetItem(ItemType.COIN.Of(PlayerCurrencies.SOFT, 100));

        var start = _flyItemComponent.CreateStartPointData(GetTransform(from));
        start.OverrideMaxCount = true;
        start.MaxCount = MaxFlyingCoins;
        start.OverrideTargetTransform = GetTransform("ModifierIcon");
        _flyItemComponent.CreateFlyingItem(_goldItem, start);

        RectTransform GetTransform(string name) =>
            _transformsController.GetTransform(
                new() { ViewName = nameof(InvestmentUpgradePopupView), ObjectName = name }
            );
    }
}
