namespace Korvo.LocalServer;

using Korvo.Game.Shop;

/// <summary>
/// The temporary offers of a player. Each slot has one offer or one pair at a time. After its end, an offer pauses
/// before it can start again.
/// </summary>
static class OfferRules
{
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => UpdateOffers(turn);

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached level) => UpdateOffers(turn);

    [TimerHandler("offers change")]
    static void UpdateOffers(Turn turn)
    {
        var runningOffers = turn.Account.Shop.Offers;
        var offers = turn.Content.Tables.Shop.Offers;
        runningOffers.RemoveAll(running =>
            running.EndTime <= turn.UnixNow || !offers.Exists(offer => offer.Record.StoreKey == running.Id)
        );

        foreach (var slot in offers.GroupBy(offer => offer.Record.OfferSlot))
        {
            bool isFree = slot.All(offer => turn.FindRunningOffer(offer) == null);
            if (!isFree)
                continue;

            var next = slot.FirstOrDefault(offer => CanStartOffer(turn, offer));
            if (next != null)
                StartOffer(turn, next);
        }

        if (runningOffers.Count > 0)
        {
            long firstEndTime = runningOffers.Min(running => running.EndTime);
            turn.Schedule(DateTimeOffset.FromUnixTimeSeconds(firstEndTime), UpdateOffers);
        }
        turn.Refresh(RemoteEventName.premium_store);
    }

    /// <summary>
    /// Whether an offer can start. There are none during the tutorial, and the second of a pair starts with the first.
    /// </summary>
    static bool CanStartOffer(Turn turn, ShopOffer offer) =>
        !turn.IsBeforeStory()
        && !IsSecondOfPair(offer)
        && turn.Account.Shop.Resting.GetValueOrDefault(offer.Record.StoreKey) <= turn.UnixNow
        && turn.Account.MeetsAll(offer.Record.Requirements)
        && !turn.Account.HasOutgrown(offer.Until);

    static void StartOffer(Turn turn, ShopOffer offer)
    {
        int endTime = turn.UnixNow + offer.Lasts;
        foreach (var half in GetOfferPair(turn, offer))
        {
            turn.Account.Shop.Offers.Add(
                new()
                {
                    Id = half.Record.StoreKey,
                    Uid = turn.Account.CreateUid(),
                    EndTime = endTime,
                }
            );
        }
        // When this offer can start again. The second of a pair needs no such time, because it starts with the first.
        turn.Account.Shop.Resting[offer.Record.StoreKey] = endTime + offer.Rests;
    }

    /// <summary>Whether this is the second offer of a pair. Only this one names the other, in Beside.</summary>
    static bool IsSecondOfPair(ShopOffer offer) => offer.Beside != null;

    /// <summary>The offer itself, and its partner if it belongs to a pair.</summary>
    static IEnumerable<ShopOffer> GetOfferPair(Turn turn, ShopOffer offer) =>
        [offer, .. turn.Content.Tables.Shop.Offers.Where(other => other.Beside == offer.Record.StoreKey)];

    public static RunningOffer? FindRunningOffer(this Turn turn, ShopOffer offer) =>
        turn.Account.Shop.Offers.Find(running => running.Id == offer.Record.StoreKey && running.EndTime > turn.UnixNow);

    /// <summary>Ends an offer that was bought. If it belongs to a pair, ends the other offer too.</summary>
    public static void EndOffer(this Turn turn, string storeKey)
    {
        var pairKeys = turn.GetOfferPairKeys(storeKey);
        turn.Account.Shop.Offers.RemoveAll(running => pairKeys.Contains(running.Id));
        turn.Refresh(RemoteEventName.premium_store);
    }

    /// <summary>The keys of an offer and of its partner, if it has one. Only one of the two can be bought.</summary>
    public static List<string> GetOfferPairKeys(this Turn turn, string storeKey)
    {
        var all = turn.Content.Tables.Shop.Offers;
        var chosen = all.First(offer => offer.Record.StoreKey == storeKey);
        var first = IsSecondOfPair(chosen) ? all.First(offer => offer.Record.StoreKey == chosen.Beside) : chosen;
        return [.. GetOfferPair(turn, first).Select(half => half.Record.StoreKey)];
    }

    // ---- records for the client ----

    public static IEnumerable<PremiumStore> GetSingleOffers(this Turn turn) =>
        from offer in turn.Content.Tables.Shop.Offers
        where !IsSecondOfPair(offer) && GetOfferPair(turn, offer).Count() == 1
        let running = turn.FindRunningOffer(offer)
        where running != null
        select CreateOffer<OfferPremiumStore>(turn, offer, running);

    public static IEnumerable<DoubleOffer> GetDoubleOffers(this Turn turn) =>
        from offer in turn.Content.Tables.Shop.Offers
        let halves = GetOfferPair(turn, offer).ToList()
        where !IsSecondOfPair(offer) && halves.Count == 2
        let left = turn.FindRunningOffer(halves[0])
        let right = turn.FindRunningOffer(halves[1])
        where left != null && right != null
        select new DoubleOffer
        {
            Id = left.Id,
            VisualId = offer.Record.VisualId,
            Requirements = [],
            RequirementForce = [],
            EndTime = left.EndTime,
            OfferUID = left.Uid,
            OfferSlot = offer.Record.OfferSlot,
            SortOrder = offer.Record.SortOrder,
            LeftOffer = CreateOffer<DoubleOfferPremiumStore>(turn, halves[0], left),
            RightOffer = CreateOffer<DoubleOfferPremiumStore>(turn, halves[1], right),
        };

    static T CreateOffer<T>(Turn turn, ShopOffer offer, RunningOffer running)
        where T : OfferPremiumStore
    {
        // Copies the record from the tables into the type that the client needs for single offers or pairs.
        var record = Json.Read<T>(Json.Write(offer.Record));
        record.OfferUuiD = running.Uid;
        record.EndTime = running.EndTime;

        float separatePrice = turn.GetSeparateDollarPrice([.. record.PrimaryReward, .. record.Reward]);
        // Rounds down to the next price that ends with 99 cents, as the client shows it.
        float oldPrice = MathF.Floor(separatePrice + 0.01f) - 0.01f;
        // The client shows no old price unless this is above 1, so a negative value does no harm.
        record.OldPriceMulti = oldPrice / GetDollarPrice(record);
        return record;
    }

    /// <summary>
    /// What all these goods cost today if they are bought one by one, in dollars. Goods that are not sold separately
    /// cost nothing.
    /// </summary>
    public static float GetSeparateDollarPrice(this Turn turn, List<ShortItemDto> goods)
    {
        var forSale = turn.GetGoodsForSale();
        // Nothing is sold for both gems and dollars, so one of the two prices is 0. All gems are bought together.
        float gems = goods.Sum(part => part.Id == "hard" ? part.Value : GetPriceInGems(part));
        float dollars = goods.Where(part => part.Id != "hard").Sum(part => GetPriceInDollars(part.Id, part.Value));
        if (gems > 0)
            dollars += GetPriceInDollars("hard", gems);
        return dollars;

        // The price with the cheapest pack.
        float GetPriceInDollars(string id, float count) =>
            turn
                .Content.Tables.Shop.Products.Where(product => product.Reward is [var only] && only.Id == id)
                .Select(product => GetDollarPrice(product) * CountPacks(count, turn.GetTotalRewardAmount(product)))
                .DefaultIfEmpty()
                .Min();

        float GetPriceInGems(ShortItemDto part)
        {
            var prices =
                from good in forSale
                let price = good.Record.Price
                let reward = good.Record.Reward.DefaultValue
                where price is [{ Id: "hard" }] && reward.Count == 1 && reward[0].Id == part.Id
                select price[0].Value * CountPacks(part.Value, reward[0].Value);
            return prices.DefaultIfEmpty().Min();
        }

        // A pack with more than is needed must be paid whole. Otherwise, a fraction is exact enough to compare prices.
        static float CountPacks(float count, long size) => MathF.Max(count / size, 1);
    }

    static float GetDollarPrice(PremiumStore product) => product.SteamPrice / 100f;
}
