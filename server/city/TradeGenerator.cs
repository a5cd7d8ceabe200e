namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

/// <summary>Creates random trades that the player is able to complete.</summary>
static class TradeGenerator
{
    /// <summary>The requested amount of a material grows by this share with each level of the player.</summary>
    const float AmountGrowthPerLevel = 0.25f;

    /// <summary>How much the amount varies at random, as a share.</summary>
    const float AmountVariation = 0.3f;

    /// <summary>The maximum number of citizens with a trade. The streets need room for other people too.</summary>
    const int MaxCitizens = 3;

    /// <summary>How many rarities above the requested item a replacement may be.</summary>
    const int MaxRarityGap = 2;

    /// <summary>Adds a random trade that the player can complete, if there is one.</summary>
    public static void AddRandomTrade(this Turn turn)
    {
        var open = turn.Account.Trades.Open;
        var craftableItems = GetCraftableItems(turn);
        bool isCrowded = open.Count(trade => trade.TargetType == ItemRequestTargetType.citizen) >= MaxCitizens;
        // A citizen with a quest cannot offer a trade, because there is room for only one icon above his head.
        var busy = turn.Account.QuestGivers.ToHashSet();
        // Trades are grouped by citizen, so that a citizen with many trades does not appear more often.
        var tradesByCitizen = turn
            .Content.Tables.Trade.Wishes.Where(wish =>
                !busy.Contains(wish.Who) && CanCitizenAppear(turn, wish, isCrowded)
            )
            // Who is the citizen himself or, for a master, his building. Neither can have two trades.
            .Where(wish => !open.Exists(trade => trade.TargetId == wish.Who || trade.CitizenId == wish.CitizenId))
            .SelectMany(wish => wish.Things.Select(thing => CreateTrade(turn, wish, thing)))
            .Where(trade => CanCompleteTrade(turn, trade, craftableItems))
            .GroupBy(trade => trade.TargetId)
            .ToList();
        if (tradesByCitizen.Count == 0)
            return;

        var citizenTrades = turn.PickRandom(tradesByCitizen).ToList();
        var chosen = turn.PickRandom(citizenTrades);
        chosen.Uid = turn.Account.CreateUid();
        open.Add(chosen);
    }

    /// <summary>Calculates the normal, the higher and the lower price of a trade from its item.</summary>
    public static void SetPrice(this Turn turn, CityRequestClientView trade)
    {
        if (trade.RequestType == ItemRequestType.gift)
            return;

        var thing = trade.Request.Single();
        string baseId = GetBaseId(turn.Config, thing.Id);
        // Calculates the price for the whole amount. For a single cheap item, a few per cent from research would be
        // lost by rounding.
        long sellPrice = GetSellPrice(turn.Config, thing) * thing.Value;
        var modifiers = turn.Account.CurrentModifiers;
        long price =
            trade.RequestType == ItemRequestType.sell
                ? RequestRules.GetAskingPrice(modifiers, baseId, trade.RequestCostMultiplier, sellPrice)
                : RequestRules.GetOfferedPrice(modifiers, baseId, trade.RequestCostMultiplier, sellPrice);
        SetPrice(trade, Math.Max(price, 1), turn.Content.Tables.Trade);
    }

    /// <summary>
    /// Must be called after a change of the prices that citizens pay. Updates the open trades, except those of the
    /// tutorial and those whose price the player has changed.
    /// </summary>
    public static void UpdateTradePrices(this Turn turn)
    {
        if (turn.Account.IsInGuidedTutorial())
            return;
        turn.Account.Trades.Open.FindAll(trade => trade.Status == CityRequestStatusType.Normal).ForEach(turn.SetPrice);
        turn.Refresh(RemoteEventName.city_requests);
    }

    /// <summary>Adds the buyer from a lesson, who replaces any other trade at this building.</summary>
    public static void AddTutorialBuyer(this Turn turn, LessonBuyer buyer)
    {
        var open = turn.Account.Trades.Open;
        var terms = turn.Content.Tables.Trade;
        if (open.Exists(trade => trade.CitizenId == buyer.Citizen))
            return;

        open.RemoveAll(trade => trade.TargetId == buyer.Building);
        var trade = new CityRequestClientView
        {
            Uid = turn.Account.CreateUid(),
            Request =
            [
                new()
                {
                    Type = ItemType.BASE_ITEM,
                    Id = buyer.Thing,
                    Value = 1,
                },
            ],
            Description = buyer.Wish,
            TargetType = ItemRequestTargetType.build,
            TargetId = buyer.Building,
            CitizenId = buyer.Citizen,
            RequestType = ItemRequestType.buy,
            imageTop = $"{ItemRequestType.buy}",
            RequestCostMultiplier = 1,
            EnergyNormal = terms.EnergyForDeal,
            ModeEnergyUp = -terms.EnergyForBetterPrice,
            ModeEnergyDown = terms.EnergyForWorsePrice,
        };
        SetPrice(trade, buyer.Price, terms);
        open.Add(trade);
        turn.Refresh(RemoteEventName.city_requests, RemoteEventName.citizens);
    }

    static void SetPrice(CityRequestClientView trade, long price, TradeTables terms)
    {
        trade.Result = CreateCoins(price);
        trade.ResultUp = CreateCoins(Math.Max(ItemPrices.RoundRequestPrice(price * terms.BetterPrice), price + 1));
        trade.ResultDown = CreateCoins(Math.Max(ItemPrices.RoundRequestPrice(price * terms.WorsePrice), 1));

        static List<ShortItemDto> CreateCoins(long count) => [ItemType.COIN.Of("soft", count)];
    }

    /// <summary>Whether a trade can appear. A citizen needs room in the streets, and a master his building.</summary>
    static bool CanCitizenAppear(Turn turn, CitizenWish wish, bool isCrowded) =>
        wish.TargetType == ItemRequestTargetType.citizen ? !isCrowded : turn.Account.GetHouseLevel(wish.Who) > 0;

    static CityRequestClientView CreateTrade(Turn turn, CitizenWish wish, ShortItemDtoWithRarity item)
    {
        var terms = turn.Content.Tables.Trade;
        bool isPlainPurchase = wish is { Trade: ItemRequestType.buy, IsOrder: false };
        bool isSpecial = isPlainPurchase && turn.RollChance(terms.SpecialPercent);
        string picture = wish.IsOrder ? "order" : wish.Trade.ToString();

        // The player gains energy if the new price suits the other side: a buyer prefers a lower price, and a seller a
        // higher one.
        int up = -terms.EnergyForBetterPrice;
        int down = terms.EnergyForWorsePrice;
        if (wish.Trade == ItemRequestType.sell)
            (up, down) = (down, up);

        var trade = new CityRequestClientView
        {
            Request =
            [
                new()
                {
                    Type = item.Type,
                    Id = item.Id,
                    MinimalRarity = item.MinimalRarity,
                    Value = RollAmount(turn, item),
                },
            ],
            Result = [],
            ResultUp = [],
            ResultDown = [],
            TargetType = wish.TargetType,
            TargetId = wish.Who,
            CitizenId = wish.CitizenId,
            RequestType = wish.Trade,
            Description = wish.Description,
            imageTop = isSpecial ? "special" : picture,
            IsFromCraft = wish.IsOrder,
            RequestCostMultiplier = wish.Price * (isSpecial ? terms.SpecialPrice : 1),
            EnergyNormal = terms.EnergyForDeal,
            ModeEnergyUp = up,
            ModeEnergyDown = down,
        };

        if (isPlainPurchase && item.Type == ItemType.BASE_ITEM && FindLowestRarityGear(turn.Config, item) is { } gear)
            AllowSubstitutes(turn.Config, trade, gear);
        turn.SetPrice(trade);
        return trade;
    }

    /// <summary>Lets the citizen accept other gear for the same slot, if it is not much rarer.</summary>
    static void AllowSubstitutes(DynamicConfig config, CityRequestClientView trade, ItemArtifactDTO gear)
    {
        var kinds = config.ItemArtifacts.Where(other => other.Slot == gear.Slot).Select(other => other.Type).Distinct();
        var rarities = Enumerable.Range((int)gear.Rarity, MaxRarityGap + 1).Select(rarity => (Rarity)rarity);
        trade.ReplacementInfo =
        [
            new ArtifactReplacemenReplacetInfo { ItemType = ItemType.ITEM, ArtifactTypes = [.. kinds] },
        ];
        trade.RaritiesForReplace = [.. rarities.Where(Enum.IsDefined)];
    }

    static long RollAmount(Turn turn, ShortItemDto item)
    {
        // Only amounts vary. Where the tables say 1, it stays 1.
        if (!item.Type.IsAmount || item.Value == 1)
            return item.Value;

        float growth = 1 + AmountGrowthPerLevel * (turn.Account.Level - 1);
        double variation = 1 + AmountVariation * (2 * turn.Random.NextDouble() - 1);
        return (long)Math.Max(item.Value * growth * variation, 1);
    }

    /// <summary>
    /// Whether the player can complete the trade. If he sells, he must have the item or be able to craft it, and it
    /// must not be too cheap for his level. If he buys, he needs the money and room for the item.
    /// </summary>
    static bool CanCompleteTrade(Turn turn, CityRequestClientView trade, HashSet<string> craftableItems)
    {
        var thing = trade.Request.Single();
        bool isPlayerSelling = trade.RequestType == ItemRequestType.buy;
        if (!isPlayerSelling)
            return turn.Account.HasRoomFor(thing) && trade.Result.TrueForAll(price => HasEnough(turn, price));

        long worth = GetSellPrice(turn.Config, thing) * thing.Value;
        if (worth < turn.Content.Tables.Trade.LeastWorth * turn.Account.Level)
            return false;
        return HasEnough(turn, thing) || IsCraftable(craftableItems, thing) && FitsEmptyStorage(turn, thing);
    }

    /// <summary>Whether the player has enough of an item. Customized ones do not count: he must choose them.</summary>
    static bool HasEnough(Turn turn, ShortItemDto item) => turn.CountAvailable(item, chosenIds: []) >= item.Value;

    /// <summary>Whether an item is craftable. The set has no rarities, so only the lowest one is certain.</summary>
    static bool IsCraftable(HashSet<string> craftableItems, ShortItemDtoWithRarity item) =>
        item.MinimalRarity <= Rarity.Common && craftableItems.Contains(item.Id);

    /// <summary>Whether the player's storage limit allows this amount. If not, he could never deliver it.</summary>
    static bool FitsEmptyStorage(Turn turn, ShortItemDto item)
    {
        int limit = turn.Account.GetResourceLimit(item.Id);
        return limit < 0 || item.Value <= limit;
    }

    /// <summary>
    /// The ids of everything that the player can make from his items and his buildings' resources. For gear, these are
    /// base ids.
    /// </summary>
    static HashSet<string> GetCraftableItems(Turn turn)
    {
        // A building has the id of its current level, which decides what it produces.
        var levelIds = turn.Account.Houses.Select(house => house.ID).ToHashSet();
        var production = turn.Config.HouseResources.Where(resource => levelIds.Contains(resource.BuildId));
        var craftableItems = production.Select(resource => resource.RewardPerHour.DefaultValue.Id).ToHashSet();

        var recipes = turn.Account.GetVisibleRecipes().Where(turn.CanUseRecipe).ToList();
        // The result of one recipe can be an ingredient of another one, so this repeats until nothing is added.
        int countBefore;
        do
        {
            countBefore = craftableItems.Count;
            foreach (var recipe in recipes)
            {
                string result = GetBaseId(turn.Config, recipe.Result.Single().Id);
                if (!craftableItems.Contains(result) && recipe.Ingredients.TrueForAll(IsAvailable))
                    craftableItems.Add(result);
            }
        } while (craftableItems.Count > countBefore);

        return craftableItems;

        bool IsAvailable(ShortItemDtoWithRarity part) => IsCraftable(craftableItems, part) || HasEnough(turn, part);
    }

    /// <summary>The id that gear has in all rarities. Other items have only one id.</summary>
    static string GetBaseId(DynamicConfig config, string id) =>
        config.TryGetArtifactConfig(id, out var gear) ? gear.BID : id;

    /// <summary>The price for which the player could sell one of these items.</summary>
    static long GetSellPrice(DynamicConfig config, ShortItemDtoWithRarity item) =>
        FindGearTemplate(config, item) is { } gear
            ? ItemPrices.GetSellPrice(gear)
            : ItemPrices.GetSellPrice(config, item.Type, item.Id);

    static ItemArtifactDTO? FindGearTemplate(DynamicConfig config, ShortItemDtoWithRarity item) =>
        item.Type == ItemType.BASE_ITEM
            ? FindLowestRarityGear(config, item)
            : config.ArtifactsMap.GetValueOrDefault(item.Id);

    /// <summary>Finds gear in the lowest rarity that is accepted, which determines the price of a trade.</summary>
    static ItemArtifactDTO? FindLowestRarityGear(DynamicConfig config, ShortItemDtoWithRarity item)
    {
        var all = config.ItemArtifacts.FindAll(gear => gear.BID == item.Id);
        var rarity = item.MinimalRarity == Rarity.None ? Rarity.Common : item.MinimalRarity;
        return all.Find(gear => gear.Rarity == rarity) ?? all.MinBy(gear => gear.Rarity);
    }
}
