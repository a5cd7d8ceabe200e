namespace Korvo.LocalServer;

using Korvo.Game.Shop;

/// <summary>The products for game money that the shop offers to one player now.</summary>
static class Assortment
{
    [View(RemoteEventName.premium_store)]
    static PersonalStoreContainer Show(Turn turn)
    {
        var goods = turn.GoodsForSale();
        return new()
        {
            StoreOffers = goods.ConvertAll(good => good.Record.WithDescription(turn.Describe(good))),
            SlotOffer = goods.Find(good => good.Role == ShopRole.CraftSlot)?.Record.StoreKey,
            InventoryLimitOffer = goods.Find(good => good.Role == ShopRole.Room)?.Record.StoreKey,
            BuildingBonusOffers = turn.Content.Rules.Shop.Boosts.FindAll(boost =>
                goods.Exists(good => good.Record.StoreKey == boost.StoreOfferId)
            ),
            StaticPremium = [.. turn.StaticProducts()],
            DynamicPremium = [.. turn.SingleOffers()],
            DoubleOffers = [.. turn.DoubleOffers()],
            CollectingFreeDailyItems =
            [
                .. goods
                    .Where(good => good.LimitOfDay > 0 && !turn.IsLeftToday(good))
                    .Select(good => good.Record.StoreKey),
            ],
            FreeDailyItemsTimeToUpdate = turn.Tomorrow.ToUnixTimeSeconds(),
        };
    }

    /// <summary>The text of a product. For a limited product of an event, it also says how many are left.</summary>
    static string Describe(this Turn turn, ShopGood good)
    {
        string text = turn.Texts[good.Record.Description];
        return good is { During: not null, Limit: > 0 }
            ? $"{text}\n{turn.Texts.Fill("shop_screen.left", good.Limit - turn.TimesBought(good.Record.StoreKey))}"
            : text;
    }

    /// <summary>Includes products that are sold out for today. The client shows the time until they return.</summary>
    public static List<ShopGood> GoodsForSale(this Turn turn) =>
        turn.Content.Rules.Shop.Goods.FindAll(good =>
            turn.Account.MeetsAll(good.Record.Requirements)
            && !turn.Account.HasOutgrown(good.Until)
            && (good.Limit == 0 || turn.TimesBought(good.Record.StoreKey) < good.Limit)
            && IsNext(turn, good)
            && (good.During == null || turn.Account.Shop.Regions.ContainsKey(good.During))
        );

    /// <summary>Whether the product can be offered: some are only available when another one is sold out.</summary>
    static bool IsNext(Turn turn, ShopGood good) =>
        good.After == null
        || turn.TimesBought(good.After)
            >= turn.Content.Rules.Shop.Goods.First(first => first.Record.StoreKey == good.After).Limit;

    public static int TimesBought(this Turn turn, string key) => turn.Account.Shop.Bought.GetValueOrDefault(key);

    // ---- daily gifts and limits ----

    public static List<string> GiftsTaken(this Turn turn) =>
        turn.Account.Shop.Day == Today(turn) ? turn.Account.Shop.GiftsTaken : [];

    /// <summary>
    /// Whether the player can still take a product today. All gifts of one tab count together, because a better gift at
    /// a new level replaces the old one.
    /// </summary>
    static bool IsLeftToday(this Turn turn, ShopGood good)
    {
        return turn.GiftsTaken().Count(IsSame) < good.LimitOfDay;

        bool IsSame(string taken) =>
            taken == good.Record.StoreKey
            || good.Record.Type == InGameStoreItemType.daily_free
                && turn.Content.Rules.Shop.Goods.Exists(other =>
                    other.Record.StoreKey == taken
                    && other.Record.Type == InGameStoreItemType.daily_free
                    && other.Record.Category == good.Record.Category
                );
    }

    /// <summary>Counts a purchase for the daily limit. Throws a <see cref="Refusal"/> if it is reached.</summary>
    public static void TakeToday(this Turn turn, ShopGood good)
    {
        string key = good.Record.StoreKey;
        turn.Require(
            turn.IsLeftToday(good),
            good.Record.Type == InGameStoreItemType.daily_free ? "error_gift_taken" : "error_sold_out_today"
        );
        var book = turn.Account.Shop;
        if (book.Day != Today(turn))
        {
            book.Day = Today(turn);
            book.GiftsTaken = [];
        }
        book.GiftsTaken.Add(key);
        turn.Schedule(turn.Tomorrow, NewDay);
    }

    static long Today(Turn turn) => turn.Today.ToUnixTimeSeconds();

    [TimerHandler("gifts of a new day")]
    static void NewDay(Turn turn) => turn.Refresh(RemoteEventName.premium_store);

    /// <summary>Refreshes the shop, because a new level can add products.</summary>
    [EventHandler]
    static void Grown(Turn turn, LevelReached level) => turn.Refresh(RemoteEventName.premium_store);

    [EventHandler]
    static void Advanced(Turn turn, MissionWon won) => ShowWhatWaitedFor(turn, won.MissionId);

    [EventHandler]
    static void Built(Turn turn, HouseUpgraded upgraded) => ShowWhatWaitedFor(turn, upgraded.Building);

    static void ShowWhatWaitedFor(Turn turn, string reached)
    {
        if (turn.Content.Rules.Shop.Goods.Exists(WaitsForIt))
            turn.Refresh(RemoteEventName.premium_store);

        bool WaitsForIt(ShopGood good) => good.Record.Requirements?.Exists(need => need.Id == reached) == true;
    }
}
