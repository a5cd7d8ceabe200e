/*
 * Sends the pieces and the catalyst of a merge to the server and, once it accepts, applies the
 * item changes and stores the new craft, while Send resets the craft timers after each reply.
 */
namespace Korvo.Game.Controllers;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Logging;
using Korvo.Remote;

// The start of a merge. After that, a merge is sped up and collected like all other crafts.
public sealed partial class CraftController
{
    /// <param name="itemMergeCallback">Called with the reply, also after a refusal.</param>
    public void StartMergeProcess(MergeProcess mergeProcess, Action<RemoteModel> itemMergeCallback)
    {
        var request = new CraftRequestDto
        {
            CraftId = mergeProcess.CraftItem.Uid,
            CatalystId = mergeProcess.GetUsedCatalystUID(),
            ItemUIDs = mergeProcess.GetArtifactUIDs(),
        };
        Send(
            RemoteEventName.merge_start,
            request,
            reply =>
            {
                // No handler for missing resources is passed, so that refusal also gets the usual
                // message.
                if (!ShowRefusal(reply) && reply is CraftStartResultModel { StartCraft: var craft } start)
                {
                    VantorLog.Log(LogCategory.UI, $"Merge start {craft.HouseType} {craft.Uid} {craft.CraftId}");
                    VantorLog.Log(
                        LogCategory.UI,
                        $"Merge Info: merge change: {mergeProcess.ChancePercent}, catalyst:{mergeProcess.ItemCatalyst?.ItemId}"
                    );
                    // Spent counts arrive positive and are negated in here: 3 spent pieces change
                    // the inventory by -3.
                    AddCraft(craft, start.SpentItems, start.AddedItems);
                    craftStorage.UpdateMergeMode();
                }
                // After an accepted merge the craft is already stored here, but its timer is not
                // yet set.
                itemMergeCallback?.Invoke(reply);
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
            }
        );
    }
}
