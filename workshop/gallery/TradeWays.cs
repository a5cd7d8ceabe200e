/*
 * Opens the trade screen by a tap, and for the confirm popup goes on from the request that the UI
 * cache then holds.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.ProfileWindow;
using Korvo.UI;

sealed class TradeWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["ItemRequestScreenNode"] = game => game.Tap("trade-bubble-buy"),
        ["RequestConfirmPopupNode"] = game =>
        {
            // Must come before the cache is read below.
            game.Tap("trade-bubble-buy");
            // Any piece of another rarity is asked about.
            var request = game.Get<CacheDataController>().GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME);
            var pieces = game.Get<ArtifactsStorage>().AllItems.Values.OfType<ItemArtifact>();
            // First throws when nothing matches, so the storage must hold a piece of another
            // rarity than the requested one.
            request.SetRealUsedItem([pieces.First(item => item.ItemRarity != request.RequestedItem.ItemRarity)]);
            game.Send("show_item_request_confirm_popup_node");
        },
    };
}
