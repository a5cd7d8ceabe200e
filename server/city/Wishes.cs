namespace Korvo.LocalServer;

using Korvo.Game.ItemRequests;

/// <summary>Finds somebody with a wish that the player can fulfil.</summary>
static class Wishes
{
    /// <summary>How much more of a material is asked for with each level of the player.</summary>
    const float Growth = 0.25f;

    /// <summary>How much the amount varies by chance.</summary>
    const float Spread = 0.3f;

    /// <summary>The streets have room for heroes and passers-by too.</summary>
    const int MostCitizens = 3;

    /// <summary>How much rarer than the wish something may be that is offered in its place.</summary>
    const int RarerByAtMost = 2;

    /// <summary>
    /// Has a citizen come with a wish. Nobody comes while nobody wants anything that the player could do.
    /// </summary>
    public static void InviteCitizen(this Turn turn)
    {
        var open = turn.Account.Trades.Open;
        var makeable = Makeable(turn);
        bool isCrowded = open.Count(trade => trade.TargetType == ItemRequestTargetType.citizen) >= MostCitizens;
        // A citizen who offers a quest has its sign over his head, and no room there for a wish.
        var busy = turn.Account.QuestGivers.ToHashSet();
        // Everybody gets his turn, however many wishes he has.
        var callers = turn
            .Content.Rules.Trade.Wishes.Where(wish => !busy.Contains(wish.Who) && CanCome(turn, wish, isCrowded))
            .Where(wish => !open.Exists(trade => trade.TargetId == wish.Who || trade.CitizenId == wish.CitizenId))
            .SelectMany(wish => wish.Things.Select(thing => Draft(turn, wish, thing)))
            .Where(trade => IsPossible(turn, trade, makeable))
            .GroupBy(trade => trade.TargetId)
            .ToList();
        if (callers.Count == 0)
            return;
        var chosen = turn.PickRandom(turn.PickRandom(callers).ToList());
        chosen.Uid = turn.Account.NewUid();
        open.Add(chosen);
    }

    /// <summary>Sets the three prices of a trade by what it is about.</summary>
    public static void SetPrice(this Turn turn, CityRequestClientView trade)
    {
        if (trade.RequestType == ItemRequestType.gift)
            return;
        var thing = trade.Request[0];
        var terms = turn.Content.Rules.Trade;
        string id = Gear(turn.Config, thing)?.BID ?? thing.Id;
        Func<IModifiers, string, float, long, long> price =
            trade.RequestType == ItemRequestType.sell ? RequestRules.AskedPrice : RequestRules.Price;
        // Of cheap things, the price of one could not rise by the few per cent that research promises.
        long worth = Worth(turn.Config, thing) * thing.Value;
        SetPrice(trade, Math.Max(price(turn.Account.Economy, id, trade.RequestCostMultiplier, worth), 1), terms);
    }

    /// <summary>
    /// For whoever has changed what citizens pay: it holds for those who wait, too. A price that was haggled over stays,
    /// and so does that of a lesson.
    /// </summary>
    public static void SetPricesAnew(this Turn turn)
    {
        if (turn.Account.IsLedByHand())
            return;
        turn.Account.Trades.Open.FindAll(trade => trade.Status == CityRequestStatusType.Normal).ForEach(turn.SetPrice);
        turn.Refresh(RemoteEventName.city_requests);
    }

    /// <summary>The buyer of a lesson, who comes alone. One who is there already does not come again.</summary>
    public static void CallBuyer(this Turn turn, LessonBuyer buyer)
    {
        var open = turn.Account.Trades.Open;
        var terms = turn.Content.Rules.Trade;
        if (open.Exists(trade => trade.CitizenId == buyer.Citizen))
            return;
        open.RemoveAll(trade => trade.TargetId == buyer.Building);
        var trade = new CityRequestClientView
        {
            Uid = turn.Account.NewUid(),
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

    static void SetPrice(CityRequestClientView trade, long price, CityTrade terms)
    {
        trade.Result = Coins(price);
        trade.ResultUp = Coins(Math.Max(ItemPrices.RoundRequestPrice(price * terms.BetterPrice), price + 1));
        trade.ResultDown = Coins(Math.Max(ItemPrices.RoundRequestPrice(price * terms.WorsePrice), 1));

        static List<ShortItemDto> Coins(long count) => [ItemType.COIN.Of("soft", count)];
    }

    /// <summary>A citizen needs room in the streets, a building has to stand.</summary>
    static bool CanCome(Turn turn, CitizenWish wish, bool isCrowded) =>
        wish.TargetType == ItemRequestTargetType.citizen ? !isCrowded : turn.Account.HouseLevel(wish.Who) > 0;

    /// <summary>Whether a thing can be kept.</summary>
    public static bool HasRoomFor(this Turn turn, ShortItemDto thing) =>
        !CraftResult.IsStorageFull(turn.Account, thing);

    static CityRequestClientView Draft(Turn turn, CitizenWish wish, ShortItemDtoWithRarity thing)
    {
        var terms = turn.Content.Rules.Trade;
        bool isPlainPurchase = wish is { Trade: ItemRequestType.buy, IsOrder: false };
        bool isSpecial = isPlainPurchase && turn.RollChance(terms.SpecialPercent);
        string picture = wish.IsOrder ? "order" : wish.Trade.ToString();
        // Whoever buys gladly pays less, whoever sells gladly takes more.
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
                    Type = thing.Type,
                    Id = thing.Id,
                    MinimalRarity = thing.MinimalRarity,
                    Value = Count(turn, thing),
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
        if (isPlainPurchase && thing.Type == ItemType.BASE_ITEM && Lowest(turn.Config, thing) is { } gear)
            AllowInstead(turn.Config, trade, gear);
        turn.SetPrice(trade);
        return trade;
    }

    /// <summary>Whoever wants some gear also takes other gear for the same slot, if it is not much rarer.</summary>
    static void AllowInstead(DynamicConfig config, CityRequestClientView trade, ItemArtifactDTO gear)
    {
        var kinds = config.ItemArtifacts.Where(other => other.Slot == gear.Slot).Select(other => other.Type).Distinct();
        var rarities = Enumerable.Range((int)gear.Rarity, RarerByAtMost + 1).Select(rarity => (Rarity)rarity);
        trade.ReplacementInfo =
        [
            new ArtifactReplacemenReplacetInfo { ItemType = ItemType.ITEM, ArtifactTypes = [.. kinds] },
        ];
        trade.RaritiesForReplace = [.. rarities.Where(Enum.IsDefined)];
    }

    static long Count(Turn turn, ShortItemDto thing)
    {
        if (!thing.Type.IsAmount || thing.Value == 1)
            return thing.Value;
        float growth = 1 + Growth * (turn.Account.Level - 1);
        double luck = 1 + Spread * (2 * turn.Random.NextDouble() - 1);
        return (long)Math.Max(thing.Value * growth * luck, 1);
    }

    /// <summary>
    /// The player has what is wanted or can make it, and it is no beginner's work to him; or he can pay for what is
    /// offered, and keep it.
    /// </summary>
    static bool IsPossible(Turn turn, CityRequestClientView trade, HashSet<string> makeable)
    {
        var thing = trade.Request[0];
        if (trade.RequestType != ItemRequestType.buy)
            return turn.HasRoomFor(thing)
                && trade.Result.TrueForAll(price => turn.CountAvailable(price, []) >= price.Value);
        if (Worth(turn.Config, thing) * thing.Value < turn.Content.Rules.Trade.LeastWorth * turn.Account.Level)
            return false;
        if (turn.CountAvailable(thing, []) >= thing.Value)
            return true;
        return thing.MinimalRarity <= Rarity.Common && makeable.Contains(thing.Id) && Fits(turn, thing);
    }

    /// <summary>Whether the player could keep that much. Nobody asks for more of a material.</summary>
    static bool Fits(Turn turn, ShortItemDto thing)
    {
        int limit = turn.Account.Limits.ResourceLimits.GetValueOrDefault(thing.Id, -1);
        return limit < 0 || thing.Value <= limit;
    }

    /// <summary>
    /// All that the player's buildings can make out of what they give and what he has; gear by its base id.
    /// </summary>
    static HashSet<string> Makeable(Turn turn)
    {
        var levels = turn.Account.Houses.Select(house => house.ID).ToHashSet();
        var given = turn.Config.HouseResources.Where(made => levels.Contains(made.BuildId));
        var makeable = given.Select(made => made.RewardPerHour.DefaultValue.Id).ToHashSet();
        var recipes = turn.Account.ShownRecipes().Where(turn.CanUseRecipe).ToList();
        // What one recipe makes may be what another needs.
        while (recipes.RemoveAll(AddsSomething) > 0) { }
        return makeable;

        bool AddsSomething(CraftRecipeDto recipe) =>
            recipe.Ingredients.TrueForAll(IsAtHand) && makeable.Add(BaseOf(turn.Config, recipe.Result[0].Id));

        bool IsAtHand(ShortItemDtoWithRarity part) =>
            part.MinimalRarity <= Rarity.Common && makeable.Contains(part.Id)
            || turn.CountAvailable(part, []) >= part.Value;
    }

    static string BaseOf(DynamicConfig config, string id) =>
        config.TryGetArtifactConfig(id, out var gear) ? gear.BID : id;

    /// <summary>The coins that one of it would bring in a shop.</summary>
    static long Worth(DynamicConfig config, ShortItemDtoWithRarity thing) =>
        Gear(config, thing) is { } gear
            ? ItemPrices.SellPrice(gear)
            : ItemPrices.SellPrice(config, thing.Type, thing.Id);

    static ItemArtifactDTO? Gear(DynamicConfig config, ShortItemDtoWithRarity thing) =>
        thing.Type == ItemType.BASE_ITEM ? Lowest(config, thing) : config.ArtifactsMap.GetValueOrDefault(thing.Id);

    /// <summary>What a wish for some piece of a kind is priced and shown as.</summary>
    static ItemArtifactDTO? Lowest(DynamicConfig config, ShortItemDtoWithRarity thing)
    {
        var all = config.ItemArtifacts.FindAll(gear => gear.BID == thing.Id);
        var rarity = thing.MinimalRarity == Rarity.None ? Rarity.Common : thing.MinimalRarity;
        return all.Find(gear => gear.Rarity == rarity) ?? all.FirstOrDefault();
    }
}
