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
    static readonly GameContent Street = BuiltContent.CreateVariant(
        changeRules: tables => tables.Trade.SecondsBetween = 180,
        startItems: "soft:500 wood:60 ore:45"
    );

    const string Sword = "wpn_sword_warrior_01";

    CityTrades Trades => RunTurn(Ada, turn => Json.Copy(turn.Account.Trades));

    string Complete(params string[] uids) =>
        Ada.SendRequest(
            city_request_some_items_complete,
            new ItemsRequestUseModel { RequestId = "x", ItemsUID = [.. uids] }
        ).Error;

    string Reject() => Ada.SendRequest(city_request_reject, new ItemRequestUseModel { RequestId = "x" }).Error;

    string SetPriceMode(CityRequestModeType way) =>
        Ada.SendRequest(city_request_mode, new RequestModePriceModel { RequestId = "x", ModeType = way }).Error;

    /// <summary>Offers a trade for 100 coins, or for 140 or 70 after haggling. The player has 20 energy.</summary>
    void SetTrade(ItemRequestType trade, ItemType type, string id, int count, Rarity rarity = Rarity.None) =>
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Trades.Open =
                [
                    new()
                    {
                        Uid = "x",
                        RequestType = trade,
                        TargetType = ItemRequestTargetType.citizen,
                        TargetId = "citizen_bard",
                        CitizenId = "citizen_bard",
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
                        Result = [ItemType.COIN.Of("soft", 100)],
                        ResultUp = [ItemType.COIN.Of("soft", 140)],
                        ResultDown = [ItemType.COIN.Of("soft", 70)],
                        EnergyNormal = 1,
                        ModeEnergyUp = -5,
                        ModeEnergyDown = 3,
                        RequestCostMultiplier = 2,
                    },
                ];
            }
        );

    List<string> GrantItems(string id, int count, ItemType type = ItemType.BASE_ITEM) =>
        RunTurn(Ada, turn => turn.GrantBeyondLimits(type.Of(id, count)).ConvertAll(item => item.Id));

    [Fact]
    public void A_trade_takes_only_the_requested_number_of_items()
    {
        var swords = GrantItems(Sword, 3);
        SetTrade(ItemRequestType.buy, ItemType.BASE_ITEM, Sword, 2);
        long before = GetAmount(Sword + "_common");
        Assert.Equal("ok", Complete([.. swords]));
        Assert.Equal(before - 2, GetAmount(Sword + "_common"));
        Assert.Equal(600, GetAmount("soft"));
        Assert.Equal("error_citizen_gone", Complete([.. swords]));

        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 40);
        Assert.Equal("ok", Complete());
        Assert.Equal(20, GetAmount("wood"));
        Assert.Equal(700, GetAmount("soft"));
    }

    [Theory]
    [InlineData(CityRequestModeType.UP, 140, 15)]
    [InlineData(CityRequestModeType.DOWN, 70, 20)]
    public void A_price_can_be_haggled_once_and_rejecting_the_citizen_undoes_it(
        CityRequestModeType way,
        int price,
        int energy
    )
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        Assert.Equal("ok", SetPriceMode(way));
        Assert.Equal("error_price_settled", SetPriceMode(way));
        Assert.Equal(20 - energy, Trades.SpentEnergy);
        Assert.Equal("ok", Complete());
        Assert.Equal(500 + price, GetAmount("soft"));
        Assert.Equal(20 - energy, Trades.SpentEnergy);

        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        int before = Trades.SpentEnergy;
        SetPriceMode(way);
        Assert.Equal("ok", Reject());
        Assert.Equal(before, Trades.SpentEnergy);
    }

    [Fact]
    public void Without_energy_the_price_cannot_be_changed()
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        RunTurn(Ada, turn => turn.Account.Trades.SpentEnergy = 16);
        Assert.Equal("error_no_haggling_energy", SetPriceMode(CityRequestModeType.UP));
        Assert.Equal(CityRequestStatusType.Normal, Trades.Open[0].Status);
        Assert.Equal(16, Trades.SpentEnergy);
    }

    [Theory]
    [InlineData(ItemRequestType.buy, 1), InlineData(ItemRequestType.sell, -1)]
    public void Bartering_never_makes_a_trade_worse(ItemRequestType trade, int change)
    {
        SetTrade(trade, ItemType.COIN, "crystal", 1);
        long before = RecalculatePrice();
        RunTurn(
            Ada,
            turn => turn.Grant(Enumerable.Range(1, 3).Select(level => ItemType.TECH.Of("tech_bartering", level)))
        );
        Assert.Equal(change, Math.Sign(RecalculatePrice() - before));

        long RecalculatePrice() =>
            RunTurn(
                Ada,
                turn =>
                {
                    turn.SetPrice(turn.Account.Trades.Open[0]);
                    return turn.Account.Trades.Open[0].Result[0].Value;
                }
            );
    }

    /// <summary>The price rises for the whole amount. Two coins for one piece could not rise by so little.</summary>
    [Fact]
    public void The_bartering_bonus_also_applies_to_many_cheap_items()
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 100);
        GiveItems(ItemType.TECH.Of("tech_bartering"));
        Assert.Equal(212, Trades.Open[0].Result[0].Value);
    }

    [Fact]
    public void Buying_from_a_citizen_costs_the_agreed_price_and_needs_storage_room()
    {
        SetTrade(ItemRequestType.sell, ItemType.COIN, "ore", 10);
        Assert.Equal("ok", Complete());
        Assert.Equal(400, GetAmount("soft"));
        Assert.Equal(55, GetAmount("ore"));

        GrantItems(Sword, 200);
        SetTrade(ItemRequestType.sell, ItemType.BASE_ITEM, Sword, 1);
        Assert.Equal("error_storage_full", Complete());
        Assert.Equal(400, GetAmount("soft"));
    }

    [Fact]
    public void A_citizen_accepts_a_replacement_item_once_at_its_own_price()
    {
        var axe = GrantItems("wpn_axe_warrior_01", 1)[0];
        var ring = GrantItems("jwl_ring_01", 1)[0];
        SetTrade(ItemRequestType.buy, ItemType.BASE_ITEM, Sword, 1);
        RunTurn(
            Ada,
            turn =>
            {
                turn.Account.Trades.Open[0].ReplacementInfo =
                [
                    new ArtifactReplacemenReplacetInfo { ArtifactTypes = [ArtifactType.Wpn_Axe] },
                ];
                turn.Account.Trades.Open[0].RaritiesForReplace = [Rarity.Common];
            }
        );
        string ReplaceItem(string uid) =>
            Ada.SendRequest(
                replace_citizen_request_item,
                new ItemRequestReplaceModel { RequestId = "x", ItemId = uid }
            ).Error;
        Assert.Equal("error_not_wanted", ReplaceItem(ring));
        Assert.Equal("ok", ReplaceItem(axe));
        Assert.Equal("error_price_settled", ReplaceItem(axe));
        long coins = GetAmount("soft");
        Assert.Equal("ok", Complete(axe));
        long price = ItemPrices.GetSellPrice(BuiltContent.Game.Config, ItemType.ITEM, "wpn_axe_warrior_01_common");
        Assert.Equal(2 * price, GetAmount("soft") - coins);
    }

    [Fact]
    public void Chatting_with_a_citizen_once_changes_the_energy_as_reported()
    {
        SetTrade(ItemRequestType.buy, ItemType.COIN, "wood", 10);
        RunTurn(Ada, turn => turn.Account.Trades.SpentEnergy = 10);
        var reply = Ada.SendRequest<SmallTalkResultModel>(
            city_request_small_talk,
            new ItemRequestSmallTalkModel { RequestId = "x" }
        );
        Assert.Equal(10 - reply.EnergyChange, Trades.SpentEnergy);
        Assert.StartsWith("citizen_bard.talk_", Trades.Open[0].Description);
        Assert.Equal(
            "error_talked_already",
            Ada.SendRequest(city_request_small_talk, new ItemRequestSmallTalkModel { RequestId = "x" }).Error
        );
    }

    [Fact]
    public void New_citizens_arrive_one_by_one_and_every_trade_can_be_completed()
    {
        for (int visit = 0; visit < 40; visit++)
        {
            while (Trades.Open is [var trade, ..])
            {
                long[] prices =
                [
                    .. new[] { trade.ResultDown, trade.Result, trade.ResultUp }.Select(price =>
                        price.Sum(coins => coins.Value)
                    ),
                ];
                if (trade.RequestType != ItemRequestType.gift)
                {
                    Assert.InRange(prices[0], 0, prices[1]);
                    Assert.InRange(prices[1], 0, prices[2] - 1);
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
            Server.Step(TimeSpan.FromMinutes(3.1));
            Assert.Single(Trades.Open);
            Server.Step(TimeSpan.FromHours(5));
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
        double earned = ProfitOptimizer.FindBestPlans(game, BuiltContent.Game).Person.Coins / 3600 * SecondsForDeal;
        var buyers = RunTurn(Ada, turn => Enumerable.Range(0, 400).Select(_ => CreateNextTrade(turn)).ToList())
            .FindAll(trade => trade.RequestType == ItemRequestType.buy);
        Assert.True(buyers.DistinctBy(trade => trade.TargetId).Count() > 10);
        Assert.All(
            buyers,
            trade =>
                Assert.True(
                    trade.Result[0].Value >= earned,
                    $"{trade.TargetId} pays {trade.Result[0].Value} coins for {trade.Request[0].Id}, not {earned:0}."
                )
        );

        static CityRequestClientView CreateNextTrade(Turn turn)
        {
            turn.Account.Trades.Open.Clear();
            turn.AddRandomTrade();
            return turn.Account.Trades.Open.Single();
        }
    }
}
