/*
 * Decides which merges get the merge popup and prepares the data it shows. ShowRunningMerge opens
 * the popup for the selected slot at once, while CreatePopupHandler builds a callback that waits
 * for the rewards and then queues the same popup. Both fill a MergeProcess through
 * PrepareMergeData and hand it over in one shared cache entry, so the entry must be written before
 * the popup's event is raised.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

// The results of merges. The first merge and those of high rarity have a popup; others are shown like crafts.
public sealed partial class CityWindow
{
    const string TryShowSpeedUpMergePopup = "TryShowSpeedUpMergePopup";

    MergeProcess.Factory _mergeProcessFactory;
    IncreasedRarityByInvestmentNotificationData.Factory _increasedRarityFactory;
    NotificationController _notificationController;

    [Inject]
    void ConstructMerges(
        MergeProcess.Factory merges,
        IncreasedRarityByInvestmentNotificationData.Factory notes,
        NotificationController notifications
    )
    {
        _mergeProcessFactory = merges;
        _increasedRarityFactory = notes;
        _notificationController = notifications;
    }

    /// <summary>
    /// Once CreatePopupHandler has set the preference to 1, a merge whose main result is Rare or
    /// lower no longer passes, while one above Rare still does.
    /// </summary>
    static bool IsNeedMergePopup(CraftSlot slot) =>
        slot.IsMergeRecipe
        && (
            Prefs.GetInt(PlayerPrefsConst.IS_FIRST_MERGE_SHOWED) == 0
            || slot.craftItem.MainItemResult.ItemRarity > Rarity.Rare
        );

    void ShowRunningMerge()
    {
        if (SelectedSlot is not { } slot)
            return;
        PrepareMergeData(slot, speedUp: false);
        Raise(SHOW_MERGE_ITEM_POPUP_NODE);
    }

    MergeProcess PrepareMergeData(CraftSlot slot, bool speedUp)
    {
        var merge = _mergeProcessFactory.Create();
        merge.SetCraftItem(slot.craftItem);
        merge.SetProcessData(slot);
        merge.IsNeedSpeedUp = speedUp;
        merge.SetCatalyst(
            _player.ArtifactsStorage.Catalysts.Find(catalyst => catalyst.ItemId == slot.craftProgressData.CatalystItem)
        );
        _cacheDataController.AddCacheData(UIConst.CURRENT_MERGE_PROCESS_CACHE_NAME, merge);
        return merge;
    }

    /// <summary>
    /// Creates the callback that shows the result in the popup. Each callback has its own data, so that two can wait.
    /// </summary>
    CraftTaken CreatePopupHandler(CraftSlot slot, bool isSpeedUp)
    {
        // Runs before the request is sent, so the slot's data is read now and not when the reply
        // arrives.
        var merge = PrepareMergeData(slot, isSpeedUp);
        // Set without waiting for the reply, so a second merge up to Rare that is requested
        // meanwhile already gets the flight.
        Prefs.Set(PlayerPrefsConst.IS_FIRST_MERGE_SHOWED, 1);
        return (rewards, isOffered, _, isRarityIncreased) =>
        {
            if (rewards == null || isOffered)
                return;

            merge.SetRealResult(rewards);
            _mainScreenWaiter.AddWaitElement(
                MainScreenOrder.MergeResult,
                element =>
                {
                    // Written again, because the entry may have changed since the request: if
                    // merges A and B both wait, it holds B, and the popup for A would show the
                    // wrong data.
                    _cacheDataController.AddCacheData(UIConst.CURRENT_MERGE_PROCESS_CACHE_NAME, merge);
                    Raise(SHOW_MERGE_ITEM_POPUP_NODE);
                    element.Free();
                },
                isNeedAutoRemove: true
            );

            if (isRarityIncreased)
                _notificationController.ShowSideNotification(
                    _increasedRarityFactory.Create(CraftNotificationType.GrindDoubleReward, merge.RealResult)
                );
        };
    }
}
