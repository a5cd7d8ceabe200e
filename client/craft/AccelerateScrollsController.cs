namespace Korvo.Game.Controllers;

using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Lists the player's time scrolls, and uses them.</summary>
public sealed class AccelerateScrollsController(
    RemoteCommunication remoteCommunication,
    ArtifactsStorage artifactsStorage
)
{
    /// <summary>
    /// Returns the player's scrolls, the weakest first. They are offered on the screen of the town hall.
    /// </summary>
    public List<BuildingBoosterWrapper> GetBoostItemsForUI() =>
        [
            .. artifactsStorage
                .AllItems.Values.OfType<AccelerationScrollItem>()
                .Where(scroll => scroll.ItemCount >= 1)
                .Select(scroll => new BuildingBoosterWrapper(scroll))
                .Order(),
        ];

    /// <param name="onActivationComplete">
    /// Called with "ok" or the key of the error. The player has already seen the error.
    /// </param>
    public void UseScroll(AccelerationScrollItem item, Action<string> onActivationComplete) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.craft_time_scroll_apply,
            new UseAccelerateScrollModel { TimeScrollTemplateId = item.ItemId, Amount = 1 },
            reply =>
            {
                if (reply.Error == ServerError.OK && reply is TimeScrollApplyCallbackModel applied)
                {
                    foreach (var spent in applied.Spend ?? [])
                    {
                        long stackSize = artifactsStorage.GetItem(spent.TemplateId)?.ItemCount ?? 1;
                        VantorLog.PrecreatedLogs.SendScrollUsing(spent.TemplateId, stackSize);
                    }
                }
                else
                {
                    VantorLog.LogError(LogCategory.UI, reply.Error);
                    Error.ShowError(reply.Error);
                }
                onActivationComplete?.Invoke(reply.Error);
            }
        );
}
