namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;
using Korvo.Game.ItemRequests;

/// <summary>
/// Trades with citizens and with the masters of buildings, who buy, sell or give something. When a trade has been
/// completed or rejected, another one appears after some time.
/// </summary>
static class Trading
{
    [View(RemoteEventName.city_requests)]
    static PlayerCityRequestsClientView GetTrades(Turn turn)
    {
        int energy = GetEnergy(turn);
        int maxEnergy = GetMarketLimits(turn).Energy;
        return new()
        {
            Energy = energy,
            EnergyMax = maxEnergy,
            // Buyers come first, and among them those with a negotiable price, which orders (IsFromCraft) do not have:
            // the game leads a player who has to sell something to the first trade.
            Requests =
            [
                .. turn
                    .Account.Trades.Open.OrderByDescending(trade => trade.RequestType == ItemRequestType.buy)
                    .ThenBy(trade => trade.IsFromCraft)
                    .Select(trade => LimitEnergyGain(trade, maxEnergy - energy)),
            ],
        };
    }

    /// <summary>A copy of a trade, in which the player gains no more energy than he has room for.</summary>
    static CityRequestClientView LimitEnergyGain(CityRequestClientView trade, int missingEnergy)
    {
        var view = Json.Copy(trade);
        view.EnergyNormal = LimitGain(view.EnergyNormal);
        // After haggling, rejecting the trade subtracts ModeEnergyUp or ModeEnergyDown, so the gain has the other sign.
        int sign = trade.Status == CityRequestStatusType.Normal ? 1 : -1;
        view.ModeEnergyUp = sign * LimitGain(sign * view.ModeEnergyUp);
        view.ModeEnergyDown = sign * LimitGain(sign * view.ModeEnergyDown);
        return view;

        int LimitGain(int gain) => Math.Min(gain, missingEnergy);
    }

    // ---- requests ----

    [Request(RemoteEventName.city_request_complete)]
    static void CompleteWithItem(Turn turn, ItemRequestUseModel request) =>
        CompleteTrade(turn, request.RequestId, string.IsNullOrEmpty(request.ItemUID) ? [] : [request.ItemUID]);

    [Request(RemoteEventName.city_request_some_items_complete)]
    static void CompleteWithItems(Turn turn, ItemsRequestUseModel request) =>
        CompleteTrade(turn, request.RequestId, request.ItemsUID);

    /// <summary>Rejects a trade. Energy that a change of its price has cost or brought is returned.</summary>
    [Request(RemoteEventName.city_request_reject)]
    static void RejectTrade(Turn turn, ItemRequestUseModel request)
    {
        var trade = GetTrade(turn, request.RequestId);
        turn.Require(!turn.Account.IsInGuidedTutorial(), Tutorial.WrongLessonError);

        int energyFromHaggling = trade.Status switch
        {
            CityRequestStatusType.PriceLow => trade.ModeEnergyDown,
            CityRequestStatusType.PriceHigh => trade.ModeEnergyUp,
            _ => 0,
        };
        // The player must still have this energy. If the maximum has fallen since then, the maximum is enough.
        int energyToReturn = Math.Min(energyFromHaggling, GetMarketLimits(turn).Energy);
        ChangeEnergy(turn, -energyToReturn);
        RemoveTrade(turn, trade);
    }

    [Request(RemoteEventName.city_request_mode)]
    static void Haggle(Turn turn, RequestModePriceModel request)
    {
        var trade = GetTrade(turn, request.RequestId);
        turn.Require(Enum.IsDefined(request.ModeType));
        bool hasFixedPrice = trade.IsFromCraft || trade.RequestType == ItemRequestType.gift;
        turn.Require(!hasFixedPrice && trade.Status == CityRequestStatusType.Normal, "error_price_settled");

        bool isUp = request.ModeType == CityRequestModeType.UP;
        int energyBefore = GetEnergy(turn);
        ChangeEnergy(turn, isUp ? trade.ModeEnergyUp : trade.ModeEnergyDown);
        // Rejecting the trade takes back only what was really gained.
        int realChange = GetEnergy(turn) - energyBefore;
        if (isUp)
        {
            trade.ModeEnergyUp = realChange;
            trade.Status = CityRequestStatusType.PriceHigh;
        }
        else
        {
            trade.ModeEnergyDown = realChange;
            trade.Status = CityRequestStatusType.PriceLow;
        }
        // The player gains energy for a trade only if he keeps its original price.
        trade.EnergyNormal = 0;
    }

    [Request(RemoteEventName.city_request_small_talk)]
    static SmallTalkResultModel MakeSmallTalk(Turn turn, ItemRequestSmallTalkModel request)
    {
        var trade = GetTrade(turn, request.RequestId);
        var terms = turn.Content.Tables.Trade;
        turn.Require(!trade.WasSmalltalk && trade.RequestType != ItemRequestType.gift, "error_talked_already");
        trade.WasSmalltalk = true;
        if (terms.Talk.GetValueOrDefault(trade.CitizenId) is { Count: > 0 } lines)
            trade.Description = turn.PickRandom(lines);

        int energyBefore = GetEnergy(turn);
        int energyChange = turn.Random.Next(terms.LeastTalk, terms.MostTalk + 1);
        // The talk never costs more energy than the player has.
        ChangeEnergy(turn, Math.Max(energyChange, -energyBefore));
        return new() { EnergyChange = GetEnergy(turn) - energyBefore };
    }

    /// <summary>Lets the citizen buy a different item instead of the requested one, at that item's price.</summary>
    [Request(RemoteEventName.replace_citizen_request_item)]
    static void ReplaceRequestedItem(Turn turn, ItemRequestReplaceModel request)
    {
        var trade = GetTrade(turn, request.RequestId);
        turn.Require(
            trade is { Status: CityRequestStatusType.Normal, ReplacementInfo.Count: > 0 },
            "error_price_settled"
        );

        var item = turn.Account.GetItem(request.ItemId);
        turn.Require(!item.Locked, "error_item_locked");
        turn.Require(item.Status != ItemStatus.EQUIPPED, "error_item_worn");

        var gear = item.Types == ItemType.ITEM ? turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId) : null;
        turn.Require(gear != null && gear.ID != trade.Request.Single().Id, "error_not_wanted");
        bool isAccepted =
            trade.RaritiesForReplace.Contains(gear.Rarity)
            && trade
                .ReplacementInfo.OfType<ArtifactReplacemenReplacetInfo>()
                .Any(kinds => kinds.ArtifactTypes.Contains(gear.Type));
        turn.Require(isAccepted, "error_not_wanted");

        ChangeEnergy(turn, -gear.EnergyForReplacement);
        trade.Request =
        [
            new()
            {
                Type = ItemType.ITEM,
                Id = gear.ID,
                Value = 1,
            },
        ];
        trade.ReplacementInfo = [];
        trade.IsReplaced = true;
        turn.SetPrice(trade);
    }

    static void CompleteTrade(Turn turn, string uid, List<string> itemUids)
    {
        var trade = GetTrade(turn, uid);
        var thing = trade.Request.Single();
        var price = GetPrice(trade);
        bool isPlayerSelling = trade.RequestType == ItemRequestType.buy;

        if (isPlayerSelling)
        {
            turn.Pay([thing], turn.GetChosenItemIds(itemUids));
            turn.GrantBeyondLimits(price);
        }
        else
        {
            bool hasSomeRoom = turn.Account.HasRoomFor(thing);
            turn.Require(hasSomeRoom, thing.Type.IsPiece ? "error_storage_full" : "error_no_room_for_resource");
            turn.SetPurpose(thing.Id).Pay(price);
            turn.GrantBeyondLimits(thing); // The player has paid for all, even if there is only room for a part.
        }

        ChangeEnergy(turn, trade.EnergyNormal);
        long earned = isPlayerSelling ? price.Sum(coins => coins.Value) : 0;
        turn.Publish(new CitizenServed(trade.RequestType, trade.TargetId, thing, earned, trade.Status));
        RemoveTrade(turn, trade);
    }

    static List<ShortItemDto> GetPrice(CityRequestClientView trade) =>
        trade.Status switch
        {
            CityRequestStatusType.PriceLow => trade.ResultDown,
            CityRequestStatusType.PriceHigh => trade.ResultUp,
            _ => trade.Result,
        };

    /// <summary>Returns an open trade. Sends all trades again, because the client's list may be outdated.</summary>
    static CityRequestClientView GetTrade(Turn turn, string uid)
    {
        turn.Refresh(RemoteEventName.city_requests, RemoteEventName.citizens);
        return turn.Account.Trades.Open.Find(trade => trade.Uid == uid) ?? throw new Refusal("error_citizen_gone");
    }

    // ---- energy ----

    static int GetEnergy(Turn turn) => Math.Max(GetMarketLimits(turn).Energy - turn.Account.Trades.SpentEnergy, 0);

    static void ChangeEnergy(Turn turn, int change)
    {
        turn.Require(GetEnergy(turn) + change >= 0, "error_no_haggling_energy");
        turn.Account.Trades.SpentEnergy = Math.Max(turn.Account.Trades.SpentEnergy - change, 0);
    }

    /// <summary>The maximum number of open trades and the maximum energy, both by the level of the market.</summary>
    static (int Trades, int Energy) GetMarketLimits(Turn turn)
    {
        var levels = turn.Content.Tables.Trade.Market;
        var market = turn.Account.Houses.Find(house => levels.ContainsKey(house.ID));
        var level = market == null ? new MarketLevel() : levels[market.ID];
        var modifiers = turn.Account.CurrentModifiers;
        double energy = modifiers.Modify(ModifierTargetType.request_energy, targetId: "", level.Energy);
        return (level.Trades, (int)Math.Round(energy));
    }

    // ---- adding and removing trades ----

    static void RemoveTrade(Turn turn, CityRequestClientView trade)
    {
        var open = turn.Account.Trades.Open;
        bool wasFull = open.Count >= GetMarketLimits(turn).Trades;
        open.Remove(trade);
        // If there was already room for another trade, its timer is running.
        if (wasFull)
            ScheduleNextTrade(turn);
    }

    static void ScheduleNextTrade(Turn turn) =>
        turn.Schedule(turn.Now.AddSeconds(turn.Content.Tables.Trade.SecondsBetween), AddNextTrade);

    [TimerHandler("citizen_comes")]
    static void AddNextTrade(Turn turn)
    {
        if (turn.Account.Trades.Open.Count >= GetMarketLimits(turn).Trades || turn.Account.IsInGuidedTutorial())
            return;
        turn.AddRandomTrade();
        if (turn.Account.Trades.Open.Count < GetMarketLimits(turn).Trades)
            ScheduleNextTrade(turn);
        turn.Refresh(RemoteEventName.city_requests, RemoteEventName.citizens);
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => AddFirstTrades(turn);

    [EventHandler]
    static void OnTownOpened(Turn turn, TownOpened opened)
    {
        AddFirstTrades(turn);
        turn.Refresh(RemoteEventName.city_requests, RemoteEventName.citizens);
    }

    static void AddFirstTrades(Turn turn)
    {
        if (turn.Account.Trades.HasBegun || turn.Account.IsInGuidedTutorial())
            return;

        turn.Account.Trades.HasBegun = true;
        int maxTrades = GetMarketLimits(turn).Trades;
        for (int i = 0; i < maxTrades; i++)
            turn.AddRandomTrade();
        // There are fewer if the player could not complete any other trade.
        if (turn.Account.Trades.Open.Count < maxTrades)
            ScheduleNextTrade(turn);
    }

    [EventHandler]
    static void OnModifiersChanged(Turn turn, ModifiersChanged changed) => turn.Refresh(RemoteEventName.city_requests);

    [EventHandler]
    static void OnHouseUpgraded(Turn turn, HouseUpgraded upgraded)
    {
        var house = turn.Account.FindHouse(upgraded.Building);
        bool isMarket = house != null && turn.Content.Tables.Trade.Market.ContainsKey(house.ID);
        if (!isMarket)
            return;

        // The market may have room for more trades now.
        ScheduleNextTrade(turn);
        turn.Refresh(RemoteEventName.city_requests);
    }
}

/// <summary>A trade with a citizen or the master of a building was completed.</summary>
/// <param name="Citizen">The id of the citizen, or the type of the building.</param>
/// <param name="Coins">How much the player has earned.</param>
/// <param name="Price">Whether the player had raised or lowered the price.</param>
public sealed record CitizenServed(
    ItemRequestType Trade,
    string Citizen,
    ShortItemDto Thing,
    long Coins,
    CityRequestStatusType Price
) : DomainEvent;
