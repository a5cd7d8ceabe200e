namespace Korvo.LocalServer;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Requests to sell items, and to lock them so that they cannot be sold.</summary>
static class ItemRequests
{
    [Request(RemoteEventName.item_sell)]
    static void SellItem(Turn turn, SimpleStringDto request) => SellPieces(turn, [request.Data], ItemType.ITEM);

    [Request(RemoteEventName.item_sell_pack)]
    static void SellItems(Turn turn, SellItemDto request) => SellPieces(turn, request.ItemsToSell, ItemType.ITEM);

    [Request(RemoteEventName.rune_sell)]
    static void SellRunes(Turn turn, SellItemDto request) =>
        SellPieces(turn, request.ItemsToSell, ItemType.RUNE, ItemType.ENCHANT_ITEM);

    [Request(RemoteEventName.catalyst_sell)]
    static void SellCatalysts(Turn turn, SellItemDto request) =>
        SellPieces(turn, request.ItemsToSell, ItemType.CATALYST);

    /// <summary>Sells a number of items from a stack, which the request names by its uid.</summary>
    [Request(RemoteEventName.currency_sell)]
    static void SellCurrency(Turn turn, SellCurrencyDto request)
    {
        turn.Require(turn.Account.GetItem(request.CurrencyToSell).Types.IsAmount);
        PayForSoldItems(turn, [turn.SpendItem(request.CurrencyToSell, request.Count)]);
    }

    /// <summary>
    /// Ignores the item type in the request, because the uids are enough. Money, materials and hero tokens cannot be
    /// locked, because then nothing could be paid with them.
    /// </summary>
    [Request(RemoteEventName.item_lock)]
    static void SetItemsLocked(Turn turn, ItemSetLockedModel request)
    {
        turn.Require(request.ArtifactIds is { Count: > 0 });
        foreach (var item in request.ArtifactIds.Select(turn.Account.GetItem))
        {
            turn.Require(item.Types is not (ItemType.COIN or ItemType.TOKEN_RARITY)); // materials are coins too
            item.Locked = request.Locked;
        }
        turn.Refresh(RemoteEventName.player);
    }

    static void SellPieces(Turn turn, List<string> uids, params ItemType[] kinds)
    {
        turn.Require(uids is { Count: > 0 });
        // Takes one piece for each uid. Locked and worn items are refused there.
        var sold = uids.ConvertAll(uid => turn.SpendItem(uid));
        turn.Require(sold.TrueForAll(piece => kinds.Contains(piece.Types))); // a refusal returns the items
        PayForSoldItems(turn, sold);
    }

    static void PayForSoldItems(Turn turn, List<InventoryItemDto> changes)
    {
        long coins = 0;
        foreach (var change in changes)
        {
            long price = ItemPrices.GetSellPrice(turn.Config, change.Types, change.TemplateId);
            turn.Require(price > 0, "error_not_for_sale");
            long soldCount = -change.Count;
            coins += soldCount * price;
        }
        turn.GrantBeyondLimits(ItemType.COIN.Of("soft", coins));
        turn.Publish(new ItemsSold(changes, coins));
    }
}

/// <summary>The player has sold items. Their counts are negative.</summary>
public sealed record ItemsSold(List<InventoryItemDto> Changes, long Coins) : DomainEvent;
