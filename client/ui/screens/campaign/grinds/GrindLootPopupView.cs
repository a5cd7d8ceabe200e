/*
 * Picks a mission when the popup opens, and then either starts it as an automatic battle or leads
 * to the shop. ShowAnimationStart stores the mission that GoToAutoBattle later uses. The shop
 * opens in two steps: GoToShopAfterClose sets a flag and closes the popup, and
 * HideAnimationComplete opens the shop once the popup is gone. The additional currencies set on
 * opening are removed by the back button, by the way to the shop and by a failed battle start.
 */
namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.GrindBattles;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Offers an automatic battle for the first material that is missing for a recipe.</summary>
public sealed class GrindLootPopupView : BaseWindow
{
    GrindBattlesStorage _grindBattleStorage;
    BattleStarterController _battleStarterController;
    CacheDataController _cacheDataController;
    ShopStorage _shopStorage;
    BaseMission _mission;
    bool _goToShopAfterClose;

    [Inject]
    void Construct(
        GrindBattlesStorage grindBattles,
        BattleStarterController battleStarter,
        CacheDataController cache,
        ShopStorage shopStorage
    )
    {
        _grindBattleStorage = grindBattles;
        _battleStarterController = battleStarter;
        _cacheDataController = cache;
        _shopStorage = shopStorage;
    }

    protected override void ShowAnimationStart()
    {
        var (mission, level, grindId) = _grindBattleStorage.FastGrindLogic.GetFarmMission();
        _mission = mission;
        // Without a suitable mission, the current one is cleared, so that none from an earlier
        // choice remains. The level is only read if there is a mission.
        if (mission != null)
            _grindBattleStorage.SetFastGrindMission(mission, level.Difficulty, grindId);
        else
            _grindBattleStorage.CurrentMission = null;

        // The bar at the top also shows how many of the missing materials the player has.
        var missingItemIds = _grindBattleStorage.CachedUnavailableItems.ConvertAll(item => item.ItemId);
        _gameMessenger.RaiseEvent(new SetAdditionalCurrenciesSignal(missingItemIds));
        base.ShowAnimationStart();
    }

    protected override void HideAnimationComplete()
    {
        if (_goToShopAfterClose)
        {
            _shopStorage.TrySelectMainCategory(UIConst.SHOP_CATEGORY_CURRENCY_ID);
            Raise(SHOW_SHOP_SCREEN_VIEW);
            // Reset, so that the next closing of the popup does not open the shop again.
            _goToShopAfterClose = false;
        }
        base.HideAnimationComplete();
    }

    public override bool HandleBackButton()
    {
        ClearAdditionalCurrencies();
        return base.HandleBackButton();
    }

    public void GoToAutoBattle()
    {
        // This popup is told to close first, because onPreStart opens the battle's own popup.
        GameEventMessage.SendBack();
        _battleStarterController.TryStartMission(
            _mission,
            isAutoBattle: true,
            checkPlayerHeroes: false, // GetFarmMission only returns missions that the heroes are sure to win.
            onPreStart: () =>
            {
                // Removes the error of an earlier attempt before the new popup can read it.
                _cacheDataController.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, data: null);
                Raise(SHOW_AUTO_BATTLE_POPUP);
            },
            onFailStart: showError =>
            {
                // The battle's popup closes and then shows the error.
                _cacheDataController.AddCacheData(UIConst.AUTOBATTLE_ERROR_CACHE_NAME, showError);
                // GoToAutoBattle closes the popup without clearing the currencies, so a failed
                // start does it here.
                ClearAdditionalCurrencies();
            }
        );
    }

    public void GoToShopAfterClose()
    {
        _goToShopAfterClose = true;
        ClearAdditionalCurrencies();
        GameEventMessage.SendBack();
    }

    /// <summary>
    /// The empty list replaces the item IDs that ShowAnimationStart sent.
    /// </summary>
    public void ClearAdditionalCurrencies() => _gameMessenger.RaiseEvent(new SetAdditionalCurrenciesSignal([]));
}
