/*
 * Opens the trade screen with one tap, but builds the state for the confirm popup by hand: it
 * picks a request, stores it in the UI cache and attaches an item.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.ItemRequests;

sealed class TradeRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["ItemRequestScreenNode"] = game => game.Tap("trade-bubble-buy"),
            ["RequestConfirmPopupNode"] = game =>
            {
                var trades = game.GetService<ItemRequestsStorage>();
                var request = trades.GetFirstRequest();
                // Only a buy request ends this search, so the storage must hold one.
                while (request.ItemRequestType != ItemRequestType.buy)
                    request = trades.GetNextOrPreviousItemRequest(request.Uid, isNext: true);
                game.SetUiCache(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME, request)
                    .SendUiMessage("show_item_request_popup_node");
                // The item must be attached before the confirm popup is asked for.
                request.SetRealUsedItem([game.GiveImprovedItem()]);
                game.SendUiMessage("show_item_request_confirm_popup_node");
            },
        };
}
