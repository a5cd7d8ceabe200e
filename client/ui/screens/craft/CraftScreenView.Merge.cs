/*
 * Prepares a merge for the chosen recipe and either opens the confirmation popup or sends the
 * start request directly. Both ways use the same MergeProcess, which is put in the cache first so
 * that it is there before the popup is requested.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

// Starts merges. The confirmation popup is skipped if the merge cannot fail and the player has chosen not to be asked.
public sealed partial class CraftScreenView
{
    MergeProcess.Factory _mergeProcessFactory;
    TimeoutsStorage _timeoutsStorage;

    [Inject]
    void ConstructMerge(MergeProcess.Factory merges, TimeoutsStorage timeouts)
    {
        _mergeProcessFactory = merges;
        _timeoutsStorage = timeouts;
    }

    void TryStartMerge(CraftItem recipe)
    {
        var merge = _mergeProcessFactory.Create();
        merge.SetCraftItem(recipe);
        _cacheDataController.AddCacheData(UIConst.CURRENT_MERGE_PROCESS_CACHE_NAME, merge);

        // While this timeout runs, the question is skipped, but only for a merge that is ready
        // with certain success.
        bool mustConfirm = _timeoutsStorage.IsEnded(TimeoutType.MergeStartFor100Sucess);
        if (mustConfirm || !merge.IsReadyToCraft100Sucess)
            Raise(SHOW_MERGE_ITEM_POPUP_NODE);
        else
            _craftController.StartMergeProcess(
                merge,
                reply =>
                {
                    // The slot exists only after the server accepts the start, so on any other
                    // reply the merge gets no process data.
                    if (reply is CraftStartResultModel { Error: ServerError.OK } start)
                        merge.SetProcessData(_craftStorage.GetCraftSlot(start.StartCraft.Uid));
                }
            );
    }
}
