namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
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
            game.Tap("trade-bubble-buy");
            // What is asked for need not be precious, but something of the player's is.
            var precious = game.Get<ArtifactsStorage>().AllItems.Values.First(item => item.IsConfirmRequired);
            game.Get<CacheDataController>().GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME).SetRealUsedItem([precious]);
            game.Send("show_item_request_confirm_popup_node");
        },
    };
}
