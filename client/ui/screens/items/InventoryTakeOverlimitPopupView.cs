/*
 * Puts the configured price into the cache before each showing, and then offers two ways out.
 * Paying asks the ruby question first, and its confirmation closes the popup and raises the
 * message to retry taking the craft. Going to the shop only sets a flag and goes back, and the
 * shop is requested once the hide animation has ended.
 */
namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player pay rubies to collect a finished craft although his inventory is full.</summary>
public sealed class InventoryTakeOverlimitPopupView : BaseWindow
{
    const string PriceCacheName = "CraftUnlimitedCollectPrice";

    ItemFactory _itemFactory;
    DynamicConfig _dynamicConfig;
    CacheDataController _cacheDataController;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;
    ShopStorage _shopStorage;
    /// <summary>
    /// Set by GoToShop and read after hiding. PrepareShow clears it, or a later ordinary close
    /// would lead to the shop too.
    /// </summary>
    bool _isNeedGoToShop;

    [Inject]
    void Construct(
        ItemFactory itemFactory,
        DynamicConfig config,
        CacheDataController cache,
        TimeoutedPopupsHandler questions,
        ShopStorage shopStorage
    )
    {
        _itemFactory = itemFactory;
        _dynamicConfig = config;
        _cacheDataController = cache;
        _timeoutedPopupsHandler = questions;
        _shopStorage = shopStorage;
    }

    ShortItemDto Price => _dynamicConfig.GeneralParams.CraftUnlimitedCollectPrice;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isNeedGoToShop = false;
        _cacheDataController.AddCacheData(PriceCacheName, ItemBase.CreateItems(_itemFactory, [Price]));
    }

    public void OnOkButtonPressed() =>
        _timeoutedPopupsHandler.TryShowUseRubies(
            Price.Value,
            () =>
            {
                GoBackIfOpen();
                Raise(CRAFT_SLOT_CLICK_TAKE_RETRY_LAST);
            },
            onCancel: null
        );

    public void GoToShop()
    {
        _isNeedGoToShop = true;
        // Done before closing, so that the category is already chosen when NEED_GO_TO_SHOP is
        // raised.
        _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_RUBIES_ID);
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isNeedGoToShop)
            Raise(NEED_GO_TO_SHOP);
    }
}
