namespace Korvo.LocalServer;

using Korvo.Game.Shop;

/// <summary>The products for game money that the shop offers to one player now.</summary>
static class ShopCatalogue
{
    [View(RemoteEventName.premium_store)]
    static PersonalStoreContainer GetStore(Turn turn)
    {
        var goods = turn.GetGoodsForSale();
        var soldOutToday = goods.FindAll(good => good.LimitOfDay > 0 && !turn.IsAvailableToday(good));
        return new()
        {
            StoreOffers = goods.ConvertAll(good => good.Record.WithDescription(turn.GetDescription(good))),
            SlotOffer = goods.Find(good => good.Role == ShopRole.CraftSlot)?.Record.StoreKey,
            InventoryLimitOffer = goods.Find(good => good.Role == ShopRole.Room)?.Record.StoreKey,
            BuildingBonusOffers = turn.Content.Tables.Shop.Boosts.FindAll(boost =>
                goods.Exists(good => good.Record.StoreKey == boost.StoreOfferId)
            ),
            StaticPremium = [.. turn.GetStaticProducts()],
            DynamicPremium = [.. turn.GetSingleOffers()],
            DoubleOffers = [.. turn.GetDoubleOffers()],
            // Includes products that are not free. The client shows for all of them when they return.
            CollectingFreeDailyItems = soldOutToday.ConvertAll(good => good.Record.StoreKey),
            FreeDailyItemsTimeToUpdate = turn.Tomorrow.ToUnixTimeSeconds(),
        };
    }

    /// <summary>The text of a product. For a limited product of an event, it also says how many are left.</summary>
    static string GetDescription(this Turn turn, ShopGood good)
    {
        string text = turn.Texts[good.Record.Description];
        bool isLimitedEventGood = good is { During: not null, Limit: > 0 };
        if (!isLimitedEventGood)
            return text;

        int left = good.Limit - turn.GetPurchaseCount(good.Record.StoreKey);
        return $"{text}\n{turn.Texts.Format("shop_screen.left", left)}";
    }

    /// <summary>Includes products that are sold out for today. The client shows the time until they return.</summary>
    public static List<ShopGood> GetGoodsForSale(this Turn turn) =>
        turn.Content.Tables.Shop.Goods.FindAll(good =>
            turn.Account.MeetsAll(good.Record.Requirements)
            && !turn.Account.HasOutgrown(good.Until)
            && (good.Limit == 0 || turn.GetPurchaseCount(good.Record.StoreKey) < good.Limit)
            && IsPreviousSoldOut(turn, good)
            // The goods of an event are sold only while it is running.
            && (good.During == null || turn.Account.Shop.Regions.ContainsKey(good.During))
        );

    /// <summary>Whether the product can be offered. Some products appear only when another one is sold out.</summary>
    static bool IsPreviousSoldOut(Turn turn, ShopGood good)
    {
        if (good.After == null)
            return true;
        var previous = turn.Content.Tables.Shop.Goods.First(other => other.Record.StoreKey == good.After);
        return turn.GetPurchaseCount(good.After) >= previous.Limit;
    }

    public static int GetPurchaseCount(this Turn turn, string key) => turn.Account.Shop.Bought.GetValueOrDefault(key);

    // ---- daily gifts and limits ----

    /// <summary>The keys of today's gifts and purchases with a daily limit, one for each time.</summary>
    static List<string> GetLimitedPurchasesToday(Turn turn) =>
        turn.Account.Shop.Day == GetTodayTimestamp(turn) ? turn.Account.Shop.GiftsTaken : [];

    /// <summary>
    /// Whether the player can still take a product today. All gifts of one tab share a limit, because a better gift at
    /// a new level replaces the old one.
    /// </summary>
    static bool IsAvailableToday(this Turn turn, ShopGood good)
    {
        bool isGift = good.Record.Type == InGameStoreItemType.daily_free;
        return GetLimitedPurchasesToday(turn).Count(SharesLimit) < good.LimitOfDay;

        bool SharesLimit(string takenKey) => takenKey == good.Record.StoreKey || isGift && IsGiftOfSameTab(takenKey);

        bool IsGiftOfSameTab(string key) =>
            turn.Content.Tables.Shop.Goods.Exists(other =>
                other.Record.StoreKey == key
                && other.Record.Type == InGameStoreItemType.daily_free
                && other.Record.Category == good.Record.Category
            );
    }

    /// <summary>Counts a purchase for the daily limit. Throws a <see cref="Refusal"/> if it is reached.</summary>
    public static void RecordDailyPurchase(this Turn turn, ShopGood good)
    {
        bool isGift = good.Record.Type == InGameStoreItemType.daily_free;
        turn.Require(turn.IsAvailableToday(good), isGift ? "error_gift_taken" : "error_sold_out_today");

        var record = turn.Account.Shop;
        long today = GetTodayTimestamp(turn);
        if (record.Day != today)
        {
            record.Day = today;
            record.GiftsTaken = [];
        }
        // Despite its name, the list also contains purchases.
        record.GiftsTaken.Add(good.Record.StoreKey);

        turn.Schedule(turn.Tomorrow, OnNewDay);
    }

    static long GetTodayTimestamp(Turn turn) => turn.Today.ToUnixTimeSeconds();

    [TimerHandler("gifts of a new day")]
    static void OnNewDay(Turn turn) => turn.Refresh(RemoteEventName.premium_store);

    /// <summary>Refreshes the shop, because a new level can add products.</summary>
    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached level) => turn.Refresh(RemoteEventName.premium_store);

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won) => RefreshIfGoodsRequire(turn, won.MissionId);

    [EventHandler]
    static void OnHouseUpgraded(Turn turn, HouseUpgraded upgraded) => RefreshIfGoodsRequire(turn, upgraded.Building);

    static void RefreshIfGoodsRequire(Turn turn, string missionOrBuilding)
    {
        if (turn.Content.Tables.Shop.Goods.Exists(HasRequirement))
            turn.Refresh(RemoteEventName.premium_store);

        bool HasRequirement(ShopGood good) =>
            good.Record.Requirements?.Exists(need => need.Id == missionOrBuilding) == true;
    }
}
