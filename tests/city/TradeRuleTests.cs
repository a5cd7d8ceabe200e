/*
 * Sends city requests to a local server as the player Ada and checks the returned error code, her
 * item amounts and the stored trade state. Most tests plant one trade with SetTrade, which writes
 * straight into her account through RunTurn, then call Complete, Reject or SetPriceMode and read
 * the outcome with GetAmount or Trades. Because Trades is a snapshot, it must be read again after
 * each request. The last two tests use trades made by the server instead: one lets server time
 * pass, the other draws many trades from a saved game.
 */
namespace Korvo.Tests.City;

using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for trades, for a new player with a single citizen in his street.</summary>
public sealed class TradeRuleTests() : ServerFixture(Street)
{
    /// <summary>
    /// The start amounts cover the tests that grant nothing first: 60 wood is enough to deliver 40,
    /// and 500 soft pays a price of 100. The 180 seconds between trades are what the steps of 3.1
    /// minutes rely on.
    /// </summary>
    static readonly GameContent Street = BuiltContent.CreateVariant(
        changeRules: tables => tables.Trade.SecondsBetween = 180,
        startItems: "soft:500 wood:60 ore:45"
    );

    /// <summary>
    /// An id without a rarity. The granted pieces are counted under this id with "_common" added.
    /// </summary>
    const string Sword = "wpn_sword_warrior_01";

    // The only open trade, and the citizen who offers it.
    const string TradeId = "trade";
    const string Citizen = "citizen_bard";

    // The prices of the trades in these tests.
    const int Price = 100;
    /// <summary>
    /// The three prices differ, so the coins gained tell which of Result, ResultUp and ResultDown
    /// was paid.
    /// </summary>
    const int HigherPrice = 140;
    const int LowerPrice = 70;

    /// <summary>A new player has all of this energy for haggling, and cannot have more.</summary>
    const int MaxEnergy = 20;
    /// <summary>
    /// Both energy amounts are positive here. SetTrade negates this one, because ModeEnergyUp and
    /// ModeEnergyDown hold the change of the player's energy, while SpentEnergy moves the other
    /// way.
    /// </summary>
    const int EnergyForHigherPrice = 5;
    const int EnergyFromLowerPrice = 3;

    /// <summary>
    /// Copied inside the turn, so a value that was read earlier does not follow later changes on
    /// the server.
    /// </summary>
    CityTrades Trades => RunTurn(Ada, turn => Json.Copy(turn.Account.Trades));

    /// <summary>
    /// Gear is handed over by the uids of single pieces. Materials such as wood are only amounts,
    /// so their trades are completed without uids.
    /// </summary>
    string Complete(params string[] uids) =>
        Ada.SendRequest(
            city_request_some_items_complete,
            new ItemsRequestUseModel { RequestId = TradeId, ItemsUID = [.. uids] }
        ).Error;

    string Reject() => Ada.SendRequest(city_request_reject, new ItemRequestUseModel { RequestId = TradeId }).Error;

    string SetPriceMode(CityRequestModeType mode) =>
        Ada.SendRequest(city_request_mode, new RequestModePriceModel { RequestId = TradeId, ModeType = mode }).Error;

    /// <summary>
    /// Replaces the whole list, so exactly one trade is open afterwards. SpentEnergy is left alone,
    /// and tests that need a certain energy set it themselves.
    /// </summary>
    void SetTrade(ItemRequestType trade, ItemType type, string id, int count, Rarity rarity = Rarity.None) =>
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Trades.Open =
                [
                    new()
                    {
                        // The same uid each time lets the request helpers address the trade
                        // without looking it up.
                        Uid = TradeId,
                        RequestType = trade,
                        TargetType = ItemRequestTargetType.citizen,
                        TargetId = Citizen,
                        CitizenId = Citizen,
                        Request =
                        [
                            new()
                            {
                                Type = type,
                                Id = id,
                                Value = count,
                                MinimalRarity = rarity,
                            },
                        ],
                        Result = [ItemType.COIN.Of("soft", Price)],
                        ResultUp = [ItemType.COIN.Of("soft", HigherPrice)],
                        ResultDown = [ItemType.COIN.Of("soft", LowerPrice)],
                        EnergyNormal = 1,
                        ModeEnergyUp = -EnergyForHigherPrice,
                        ModeEnergyDown = EnergyFromLowerPrice,
                        RequestCostMultiplier = 2,
                    },
                ];
            }
        );

    /// <summary>
    /// Returns the ids of the granted pieces, which Complete and ReplaceItem then send as uids.
    /// </summary>
    List<string> GrantItems(string id, int count, ItemType type = ItemType.BASE_ITEM) =>
        RunTurn(Ada, turn => turn.GrantBeyondLimits(type.Of(id, count)).ConvertAll(item => item.Id));

    [Fact]
    public void A_trade_takes_only_the_requested_number_of_items()
    {
        // One sword more than requested. All three uids are offered below, and the surplus one
        // must stay with the player.
        var swords = GrantItems(Sword, 3);
        SetTrade(ItemRequestType.buy, ItemType.BASE_ITEM, Sword, 2);
        long swordsBefore = GetAmount(Sword + "_common");
        long coins = GetAmount("soft");
        Assert.Equal("ok", Complete([.. swords]));
        Assert.Equal(swordsBefore - 2, GetAmount(Sword + "_common"));
        Assert.Equal(coins + Price, GetAmount("soft"));
        // The completed trade is no longer open, so repeating the request finds no citizen and
        // cannot pay twice.
        Assert.Equal("error_citizen_gone", Complete([.. swords]));

        long wood = GetAmount("wood");
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 40);
        Assert.Equal("ok", Complete());
        Assert.Equal(wood - 40, GetAmount("wood"));
        // The coins were read before the first trade, so both payments count: 2 * 100.
        Assert.Equal(coins + 2 * Price, GetAmount("soft"));
    }

    [Theory]
    [InlineData(CityRequestModeType.UP, HigherPrice, EnergyForHigherPrice)]
    [InlineData(CityRequestModeType.DOWN, LowerPrice, 0)] // A lower price gives energy, but she has the maximum.
    public void The_price_of_a_trade_can_be_haggled_only_once(CityRequestModeType mode, int price, int spentEnergy)
    {
        long coins = GetAmount("soft");
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10); // The citizen buys wood from the player.
        Assert.Equal("ok", SetPriceMode(mode));
        // The refused second attempt must not charge again: after UP, 5 energy is spent and not
        // 10.
        Assert.Equal("error_price_settled", SetPriceMode(mode));
        Assert.Equal(spentEnergy, Trades.SpentEnergy);

        Assert.Equal("ok", Complete());
        Assert.Equal(coins + price, GetAmount("soft"));
        // A deal at a haggled price gives no energy. If EnergyNormal were still granted, the 5
        // spent after UP would drop to 4.
        Assert.Equal(spentEnergy, Trades.SpentEnergy);
    }

    [Theory]
    [InlineData(CityRequestModeType.UP, 10, 10 + EnergyForHigherPrice)]
    [InlineData(CityRequestModeType.DOWN, 10, 10 - EnergyFromLowerPrice)]
    [InlineData(CityRequestModeType.DOWN, 0, 0)] // She has all of her energy, so she gains nothing.
    public void Rejecting_a_citizen_after_haggling_restores_the_energy(
        CityRequestModeType mode,
        int spentBefore,
        int spentAfterHaggling
    )
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        // SpentEnergy counts upwards from 0, which means full energy. From 10, raising the price
        // leads to 15 and lowering it to 7.
        RunTurn(Ada, turn => turn.Account.Trades.SpentEnergy = spentBefore);
        Assert.Equal("ok", SetPriceMode(mode));
        Assert.Equal(spentAfterHaggling, Trades.SpentEnergy);

        Assert.Equal("ok", Reject());
        // Only what really changed is undone. In the case that starts at 0, lowering gained
        // nothing, so taking back 3 would wrongly leave 3 spent.
        Assert.Equal(spentBefore, Trades.SpentEnergy);
    }

    [Fact]
    public void Without_energy_the_price_cannot_be_changed()
    {
        // 20 - 5 + 1 = 16 spent leaves 4 energy, one less than a higher price costs.
        const int spentEnergy = MaxEnergy - EnergyForHigherPrice + 1; // One too much.
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        RunTurn(Ada, turn => turn.Account.Trades.SpentEnergy = spentEnergy);
        Assert.Equal("error_no_haggling_energy", SetPriceMode(CityRequestModeType.UP));
        // A refused change leaves the trade unhaggled and the energy as it was.
        Assert.Equal(CityRequestStatusType.Normal, Trades.Open[0].Status);
        Assert.Equal(spentEnergy, Trades.SpentEnergy);
    }

    [Theory]
    [InlineData(ItemRequestType.buy, 1)] // The citizen pays more.
    [InlineData(ItemRequestType.sell, -1)] // The player pays less.
    public void Bartering_makes_every_trade_better(ItemRequestType trade, int change)
    {
        SetTrade(trade, ItemType.COIN, "crystal", 1);
        RunTurn(Ada, turn => turn.UpdateTradePrices()); // Replaces the fixed price of these tests.
        long priceBefore = GetPrice();

        int[] allLevels = [1, 2, 3];
        // This also updates the open trade, so GetPrice sees the new price without another call of
        // UpdateTradePrices.
        GiveItems([.. allLevels.Select(level => ItemType.TECH.Of("tech_bartering", level))]);
        long priceAfter = GetPrice();
        // Only the direction is compared, so the test does not depend on the size of the bonus.
        Assert.Equal(change, Math.Sign(priceAfter - priceBefore));

        // In both cases, the result is the price in coins, no matter who pays it.
        long GetPrice() => Trades.Open[0].Result.Single(item => item.Id == "soft").Value;
    }

    /// <summary>
    /// The bonus is calculated for the whole amount. For a single piece of wood, which costs 2 coins, it would be lost
    /// by rounding.
    /// </summary>
    [Fact]
    public void The_bartering_bonus_also_applies_to_many_cheap_items()
    {
        const int priceWithoutBonus = 100 * 2;
        const int bonusPercent = 6; // For the first level of the research.
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 100);
        GiveItems(ItemType.TECH.Of("tech_bartering")); // Also updates the price of the open trade.
        // 200 * 106 / 100 = 212. Multiplying first keeps the integer division exact. Per piece,
        // 2.12 would be rounded to 2 and the total would stay at 200.
        Assert.Equal(priceWithoutBonus * (100 + bonusPercent) / 100, Trades.Open[0].Result[0].Value);
    }

    [Fact]
    public void Buying_from_a_citizen_costs_the_agreed_price_and_needs_storage_room()
    {
        long coins = GetAmount("soft");
        long ore = GetAmount("ore");
        SetTrade(ItemRequestType.sell, ItemType.COIN, "ore", 10);
        Assert.Equal("ok", Complete());
        Assert.Equal(coins - Price, GetAmount("soft"));
        Assert.Equal(ore + 10, GetAmount("ore"));

        GrantItems(Sword, 200); // Fills the storage.
        SetTrade(ItemRequestType.sell, ItemType.BASE_ITEM, Sword, 1);
        Assert.Equal("error_storage_full", Complete());
        // Only the ore has been paid for. The refused purchase takes no coins.
        Assert.Equal(coins - Price, GetAmount("soft"));
    }

    [Fact]
    public void A_citizen_accepts_a_replacement_item_once_at_its_own_price()
    {
        string axe = GrantItems("wpn_axe_warrior_01", 1)[0];
        string ring = GrantItems("jwl_ring_01", 1)[0];

        // The citizen wants a sword, but would also take a common axe.
        SetTrade(ItemRequestType.buy, ItemType.BASE_ITEM, Sword, 1);
        RunTurn(
            Ada,
            turn =>
            {
                // The type and the rarity of an acceptable replacement are separate lists, and
                // SetTrade fills neither, so both are added to the stored trade.
                turn.Account.Trades.Open[0].ReplacementInfo =
                [
                    new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Axe] },
                ];
                turn.Account.Trades.Open[0].RaritiesForReplace = [Rarity.Common];
            }
        );
        // A refused item does not use up the single replacement, as the axe is still accepted
        // afterwards.
        Assert.Equal("error_not_wanted", ReplaceItem(ring));
        Assert.Equal("ok", ReplaceItem(axe));
        // An accepted replacement settles the price just as haggling does, hence the same error.
        Assert.Equal("error_price_settled", ReplaceItem(axe));

        // In these tests, the citizen pays twice as much as the shop.
        long coins = GetAmount("soft");
        Assert.Equal("ok", Complete(axe));
        long shopPrice = ItemPrices.GetSellPrice(BuiltContent.Game.Config, ItemType.ITEM, "wpn_axe_warrior_01_common");
        // The factor is the RequestCostMultiplier from SetTrade. The fixed price of 100 no longer
        // applies after the replacement.
        Assert.Equal(coins + 2 * shopPrice, GetAmount("soft"));

        string ReplaceItem(string uid) =>
            Ada.SendRequest(
                replace_citizen_request_item,
                new ItemRequestReplaceModel { RequestId = TradeId, ItemId = uid }
            ).Error;
    }

    /// <summary>
    /// Returns the whole reply and not only the error, because it also reports the energy change.
    /// </summary>
    SmallTalkResultModel Chat() =>
        Ada.SendRequest<SmallTalkResultModel>(
            city_request_small_talk,
            new ItemRequestSmallTalkModel { RequestId = TradeId }
        );

    [Fact]
    public void Chatting_with_a_citizen_changes_the_players_energy_as_reported()
    {
        Server.Game.Random = new(Seed: 1); // Each change is random, but the same in every run of this test.
        const int spentEnergy = MaxEnergy / 2; // So a chat can add or take energy.
        var energyChanges = new List<int>();
        for (int chat = 0; chat < 20; chat++)
        {
            // A citizen chats only once, so each round needs a new trade. Resetting the energy
            // keeps earlier rounds from pushing it towards a limit.
            SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
            RunTurn(Ada, turn => turn.Account.Trades.SpentEnergy = spentEnergy);

            var reply = Chat();
            Assert.Equal("ok", reply.Error);
            // A positive change is a gain, so it lowers the spent energy: +2 would turn 10 into 8.
            Assert.Equal(spentEnergy - reply.EnergyChange, Trades.SpentEnergy);
            energyChanges.Add(reply.EnergyChange);
        }

        // Both directions must occur, or the loop would have checked only gains or only losses.
        Assert.Contains(energyChanges, change => change > 0);
        Assert.Contains(energyChanges, change => change < 0);
    }

    [Fact]
    public void A_citizen_chats_only_once_and_says_one_of_his_own_lines()
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        Assert.Equal("ok", Chat().Error);
        // The chosen line is stored in the trade as a text key that starts with the citizen's id.
        Assert.StartsWith(Citizen + ".talk_", Trades.Open[0].Description);
        Assert.Equal("error_talked_already", Chat().Error);
    }

    [Fact]
    public void New_citizens_arrive_one_by_one_and_every_trade_can_be_completed()
    {
        for (int visit = 0; visit < 40; visit++)
        {
            // Reads the trades anew in each pass and completes the first one until none is left. A
            // failed completion ends the test, so the loop cannot hang on it.
            while (Trades.Open is [var trade, ..])
            {
                long lowerPrice = trade.ResultDown.Sum(coins => coins.Value);
                long price = trade.Result.Sum(coins => coins.Value);
                long higherPrice = trade.ResultUp.Sum(coins => coins.Value);
                if (trade.RequestType != ItemRequestType.gift)
                {
                    // The lower price may equal the normal one, but the higher price must be at
                    // least one coin more.
                    Assert.InRange(lowerPrice, 0, price);
                    Assert.InRange(price, 0, higherPrice - 1);
                }

                // Gives the player what is requested, so that only impossible requests fail.
                if (trade.RequestType == ItemRequestType.buy)
                    RunTurn(
                        Ada,
                        turn =>
                        {
                            turn.GrantBeyondLimits(trade.Request);
                        }
                    );
                Assert.Equal(
                    "ok",
                    Ada.SendRequest(city_request_complete, new ItemRequestUseModel { RequestId = trade.Uid }).Error
                );
            }

            // The next citizen comes after three minutes. There is room for three.
            Server.Step(TimeSpan.FromMinutes(3.1));
            // 3.1 minutes is just over the interval of 180 seconds and well short of two
            // intervals, so exactly one citizen has come.
            Assert.Single(Trades.Open);
            Server.Step(TimeSpan.FromHours(5));
            // Five hours would be enough for 100 arrivals, so the count shows the limit and not
            // the waiting time.
            Assert.Equal(3, Trades.Open.Count);
            Assert.Distinct(Trades.Open.Select(trade => trade.CitizenId));
        }
    }

    /// <summary>The time for a trade without haggling.</summary>
    const int SecondsForDeal = 6;

    [Theory, InlineData("middle"), InlineData("late")]
    public void Citizens_pay_at_least_what_crafting_would_earn_meanwhile(string game)
    {
        LoadSavedGame(game);
        double coinsPerHour = ProfitOptimizer.FindBestPlans(game, BuiltContent.Game).Person.Coins;
        // For example, 3600 coins per hour would be 1 coin per second, or 6 coins for one deal.
        double earnedByCrafting = coinsPerHour / 3600 * SecondsForDeal;

        // With 400 random trades, there are enough different buyers.
        var trades = RunTurn(Ada, turn => Enumerable.Range(0, 400).Select(_ => CreateNextTrade(turn)).ToList());
        var purchases = trades.FindAll(trade => trade.RequestType == ItemRequestType.buy);
        // Guards the check below, which would also pass for an empty list or one with very few
        // buyers.
        Assert.True(purchases.DistinctBy(trade => trade.TargetId).Count() > 10);

        Assert.All(
            purchases,
            trade =>
            {
                long price = trade.Result[0].Value;
                Assert.True(
                    price >= earnedByCrafting,
                    $"{trade.TargetId} pays {price} coins for {trade.Request[0].Id}, not {earnedByCrafting:0}."
                );
            }
        );

        // Emptying the list first keeps its limit from blocking the new trade and makes it the
        // only one. Trades collected earlier are merely dropped from the list.
        static CityRequestClientView CreateNextTrade(Turn turn)
        {
            turn.Account.Trades.Open.Clear();
            turn.AddRandomTrade();
            return turn.Account.Trades.Open.Single();
        }
    }
}
