/*
 * Plays the trade screen through a Driver, which taps controls, waits and looks for visible text,
 * and compares the client's coins and energy with the expected outcome. ReplaceTrades plants
 * trades in the player's account and refreshes the client; the first belongs to Bram the
 * blacksmith and the second to Farmer Linde, and a completed deal leads from one to the other.
 * Three tests near the end use no screen: through RunWithStorage and UpdateTrades they feed
 * ItemRequestsStorage directly and check what it derives from the list. Their trades exist only in
 * the client, so the list is refreshed from the server afterwards.
 */
namespace Korvo.Tests.City;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>Sessions in which the player trades with citizens.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class TradeSessionTests
{
    /// <summary>
    /// Time for the screen to settle after an action. A quarter of it is short enough to catch a
    /// message while it is shown, and twice as much lets the message go before the next one is
    /// expected.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    // All trades of these tests have the same prices.
    const int Price = 100;
    const int HigherPrice = 140;
    const int LowerPrice = 70;
    const int EnergyForHigherPrice = 5;

    /// <summary>
    /// Reads the client's own value, so a correct result also shows that the server's answer has
    /// reached the client.
    /// </summary>
    static int GetEnergy(Driver game) => game.GetService<ItemRequestsStorage>().CurrentEnergy;

    /// <summary>Replaces all open trades by these, for the masters of the forge and the farm.</summary>
    static void ReplaceTrades(Driver game, params CityRequestClientView[] trades) =>
        game.RunTurn(turn =>
            {
                var open = turn.Account.Trades.Open;
                // Trades are paired with these places by position, the first with the forge and
                // the second with the farm. Zip stops at the shorter list, so a third trade would
                // be dropped without an error.
                var places = new[] { ("house_forge", "citizen_blacksmith"), ("house_farm", "citizen_farmer") };
                open.Clear();
                foreach (var (trade, (house, master)) in trades.Zip(places))
                {
                    // A new uid keeps two otherwise equal trades apart, such as two requests for
                    // the same wood.
                    trade.Uid = turn.Account.CreateUid();
                    trade.TargetId = house;
                    trade.CitizenId = master;
                    trade.Description = "forge_planks.text";
                    trade.EnergyNormal = 1;
                    trade.ModeEnergyUp = -EnergyForHigherPrice;
                    trade.ModeEnergyDown = 3;
                    trade.RequestCostMultiplier = 2;
                    trade.Result = CreatePrice(Price);
                    trade.ResultUp = CreatePrice(HigherPrice);
                    trade.ResultDown = CreatePrice(LowerPrice);
                    // Names the bubble that the tests tap: a buy trade gets "trade-bubble-buy". A
                    // value set by the test beforehand is kept, which is how
                    // "trade-bubble-special" comes about.
                    trade.imageTop ??= trade.RequestType.ToString();
                    open.Add(trade);
                }
                // The account was changed directly and not by a request, so the client has to be
                // told to show the new trades.
                turn.Refresh(Remote.RemoteEventName.city_requests);

                static List<ShortItemDto> CreatePrice(int coins) => [ItemType.COIN.Of("soft", coins)];
            })
            .WaitForIdle();

    /// <summary>
    /// Fills in only what is requested. The uid, the citizen and the energy values are still
    /// missing and come from ReplaceTrades or CreateTradeWith.
    /// </summary>
    static CityRequestClientView CreateTrade(
        ItemRequestType trade,
        string id,
        int count,
        ItemType type = ItemType.COIN
    ) =>
        new()
        {
            RequestType = trade,
            Request =
            [
                new()
                {
                    Type = type,
                    Id = id,
                    Value = count,
                },
            ],
        };

    [Fact]
    public void The_player_can_haggle_chat_and_trade_with_one_citizen_after_another() =>
        PlaySession.Middle.Run(game =>
        {
            int bellSounds = 0;
            // Must subscribe before the trades are replaced, because the bell rings when the
            // citizens arrive.
            using var listening = game.GetService<GameMessenger>()
                .Subscribe<PlayAudioEventSignal>(signal =>
                    bellSounds += signal.EventReference.Path == "customer" ? 1 : 0
                );
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.sell, "herb", 3)
            );
            Assert.Equal(1, bellSounds); // Once for both citizens.

            // Both amounts are read after the trades are in place and before the first tap, so
            // later differences come from the player's actions alone.
            long coins = game.GetCurrencyAmount("soft");
            int energy = GetEnergy(game);
            game.CheckScreen("Trade 1 town")
                .Tap("trade-bubble-buy")
                .ExpectVisible("Bram the blacksmith")
                .CheckScreen("Trade 2 buyer");
            game.Tap("Raise the price").CheckScreen("Trade 3 haggling").Wait(Moment).ExpectVisible($"{HigherPrice}");
            Assert.Equal(energy - EnergyForHigherPrice, GetEnergy(game));

            // The first chat is given time to finish. The second is tapped without waiting, so
            // that its message is still visible half a second later.
            game.Tap("menu-chat")
                .Wait(Moment)
                .TapWithoutWaiting("menu-chat")
                .Wait(Moment / 4)
                .ExpectVisible("error_talked_already".Translate());

            // Only a trade without haggling gives energy.
            int energyAfterChat = GetEnergy(game);
            game.Tap("Deal!").Wait(Moment).ExpectVisible("Farmer Linde").CheckScreen("Trade 4 seller");
            Assert.Equal(coins + HigherPrice, game.GetCurrencyAmount("soft"));
            // Compared with the energy after the chat, because the chat itself changes it by a
            // varying amount. EnergyNormal is 1, so a wrongly granted reward would show here.
            Assert.Equal(energyAfterChat, GetEnergy(game));

            // Now the player buys.
            game.Tap("Deal!").Wait(Moment);
            // No trade is left, so the screen closes by itself and the town is shown again.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            // She received 140 from the haggled sale and paid the normal 100, so 40 coins remain
            // as profit.
            Assert.Equal(coins + HigherPrice - Price, game.GetCurrencyAmount("soft"));
        });

    /// <summary>The next trade has the same "Deal!" button at the same place.</summary>
    [Fact]
    public void Tapping_three_times_trades_with_only_one_citizen() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Both citizens buy the same wood, so a tap that reached the second one would succeed
            // and pay as well. Different trades might hide the mistake behind a refusal.
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.buy, "wood", 5)
            );
            long coins = game.GetCurrencyAmount("soft");
            game.Tap("trade-bubble-buy");
            // The position is looked up once, so the later taps hit the same place whatever the
            // screen shows there by then.
            var deal = Driver.GetScreenPoint("Deal!");
            for (int i = 0; i < 3; i++)
                game.TapWithoutWaiting(deal).Wait(0.5);
            game.ExpectVisible("Farmer Linde");
            // A second deal would have brought 200 coins instead of 100.
            Assert.Equal(coins + Price, game.GetCurrencyAmount("soft"));
        });

    [Theory]
    [InlineData("plank", ItemType.COIN, "Sawn at the sawmill. Wood that has made up its mind.")]
    [InlineData("wpn_sword_warrior_01", ItemType.BASE_ITEM, "Apprentice's Blade")]
    public void A_missing_requested_item_leads_to_its_recipe_and_back(string item, ItemType type, string recipe) =>
        PlaySession.Middle.Run(game =>
        {
            // Both counts are meant to exceed what the player owns. Both requests are then
            // lacking, and only the existence of a recipe decides whether "craft" is offered.
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, item, 900, type),
                CreateTrade(ItemRequestType.buy, "wood", 90_000)
            );
            game.Tap("trade-bubble-buy")
                .ExpectVisible("Bram the blacksmith")
                .CheckScreen("Trade lacking")
                .Tap("craft")
                .WaitForIdle();
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            // Going back must lead to the same citizen and not to the town.
            game.ExpectVisible(recipe).GoBack().ExpectVisible("Bram the blacksmith");

            // Wood has no recipe.
            game.Tap("next").ExpectVisible("Farmer Linde");
            Assert.Empty(Screen.FindObjects("craft"));
        });

    [Fact]
    public void A_citizen_who_arrives_during_a_trade_can_be_selected() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
            game.Tap("trade-bubble-buy");
            // With a single trade there is nobody to switch to. The button has to appear while the
            // screen stays open.
            Assert.Empty(Screen.FindObjects("next"));
            game.RunTurn(turn =>
                {
                    turn.AddRandomTrade();
                    turn.Refresh(Remote.RemoteEventName.city_requests);
                })
                .Tap("next");
            // The new trade is random, so the test cannot name the citizen who comes. It only
            // checks that the blacksmith is no longer shown.
            Assert.Empty(Screen.FindObjects("Bram the blacksmith"));
        });

    [Fact]
    public void A_reward_that_arrives_with_the_last_trade_is_shown() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
            // The deal is tapped without waiting, so the reward arrives while the trade is still
            // being finished. As this is the last trade, the screen is about to close at that
            // time.
            game.Tap("trade-bubble-buy").TapWithoutWaiting("Deal!").ShowReward(RewardsType.Simple).Tap("Collect");
            // Closing the trade screen must neither swallow the reward nor keep the player from
            // the town after it is collected.
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>The server would refuse a second request and log it, and then the session would fail.</summary>
    [Fact]
    public void Double_taps_send_only_one_trade_request() =>
        PlaySession.Middle.Run(game =>
        {
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.sell, "herb", 3)
            );
            // If the second tap on "Deal!" reached the next citizen, her trade would be finished
            // too and she would no longer be visible.
            game.Tap("trade-bubble-buy")
                .TapWithoutWaiting("menu-chat")
                .TapWithoutWaiting("menu-chat")
                .Wait(Moment)
                .TapWithoutWaiting("Deal!")
                .TapWithoutWaiting("Deal!")
                .Wait(Moment)
                .ExpectVisible("Farmer Linde");
        });

    [Fact]
    public void Giving_away_rare_items_or_a_special_price_needs_confirmation() =>
        PlaySession.Middle.Run(game =>
        {
            // The player has only rare axes to give, because all others are locked.
            game.RunTurn(turn =>
            {
                // The loop has to run before the grant. The id of the rare axes starts with the
                // same text, so they would be locked too if they were already in the inventory.
                foreach (var piece in turn.Account.Inventory)
                    if (piece.TemplateId.StartsWith("wpn_axe_warrior_01"))
                        piece.Locked = true;
                turn.GrantBeyondLimits(ItemType.ITEM.Of("wpn_axe_warrior_01_rare", 2));
            });
            // Asks for exactly the two rare axes that were granted, so no common piece can take
            // their place.
            var trade = CreateTrade(ItemRequestType.buy, "wpn_axe_warrior_01", 2, ItemType.BASE_ITEM);
            // Has to be set before ReplaceTrades, which fills in the request type only where this
            // is null.
            trade.imageTop = "special";
            ReplaceTrades(game, trade, CreateTrade(ItemRequestType.gift, "herb", 3));
            game.Tap("trade-bubble-special")
                .CheckScreen("Trade 5 special")
                .Tap("Deal!")
                .CheckScreen("Trade 6 precious")
                .Tap("Keep it")
                .Wait(Moment);
            // Declining the confirmation sends no deal, so both trades are still listed.
            Assert.Equal(2, game.GetService<ItemRequestsStorage>().EnergyProgressData.Count);

            // Refusing a special price also needs a confirmation.
            game.Tap("No, thank you").CheckScreen("Trade 7 warning").Tap("Let them stay").Wait(Moment);
            // Works only if the two cancelled dialogs left the trade as it was. This time the
            // confirmation is accepted, and the next citizen appears.
            game.Tap("Deal!")
                .Tap("Give it away")
                .Wait(Moment)
                .ExpectVisible("Farmer Linde")
                .CheckScreen("Trade 8 gift");
        });

    [Fact]
    public void A_trade_that_is_not_possible_shows_the_reason() =>
        PlaySession.Middle.Run(game =>
        {
            // Too little wood, no energy, and a price that is settled.
            game.RunTurn(turn => turn.Account.Trades.SpentEnergy = 999);
            // The refresh in here also brings the client the energy set above. 9999 wood is meant
            // to be more than the player has.
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 9999));
            game.Tap("trade-bubble-buy")
                .TapWithoutWaiting("Deal!")
                .Wait(Moment / 4)
                .CheckScreen("Trade 10 too few")
                .ExpectVisible("error_nothing_to_trade".Translate())
                .Wait(Moment * 2);
            game.TapWithoutWaiting("Raise the price")
                .Wait(Moment / 4)
                .ExpectVisible("error_no_haggling_energy".Translate())
                .Wait(Moment * 2);
            // Lowering the price costs no energy, so it works even now. It settles the price, and
            // raising it then fails for that reason and no longer for the missing energy.
            game.Tap("Lower the price")
                .Wait(Moment)
                .TapWithoutWaiting("Raise the price")
                .Wait(Moment / 4)
                .ExpectVisible("error_price_settled".Translate())
                .ReturnToTown();

            // No coins.
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft"))));
            // All coins were paid away just before, so even the normal price of 100 is too much.
            ReplaceTrades(game, CreateTrade(ItemRequestType.sell, "herb", 3));
            game.Tap("trade-bubble-sell")
                .TapWithoutWaiting("Deal!")
                .Wait(Moment / 4)
                .ExpectVisible("error_no_money".Translate())
                .ReturnToTown();

            // No room. The message must not offer more room for gear, which would not help with materials.
            game.RunTurn(turn => turn.GrantBeyondLimits(ItemType.COIN.Of("herb", 90_000)));
            // A gift costs neither coins nor items, so only the missing room can stop it.
            ReplaceTrades(game, CreateTrade(ItemRequestType.gift, "herb", 3));
            game.Tap("trade-bubble-gift")
                .TapWithoutWaiting("Thank you!")
                .Wait(Moment / 4)
                .ExpectVisible("notifications.inventory_is_full".Translate());
        });

    [Fact]
    public void Trading_with_a_citizen_who_has_left_shows_a_message() =>
        PlaySession.Middle.Run(game =>
        {
            // The refusal is logged as an error, which would otherwise make the session fail. It
            // has to be allowed before the request is sent.
            game.AllowErrors("error_citizen_gone");
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
            // The list is emptied without a refresh, so the client still shows a trade that the
            // server no longer knows.
            game.Tap("trade-bubble-buy").RunTurn(turn => turn.Account.Trades.Open.Clear());
            long coins = game.GetCurrencyAmount("soft");
            game.Tap("Deal!").Wait(Moment).ExpectVisible("error_citizen_gone".Translate()).CheckScreen("Trade 9 gone");
            Assert.Equal(coins, game.GetCurrencyAmount("soft"));
        });

    [Fact]
    public void A_tutorial_allows_only_the_trade_actions_it_names() =>
        PlaySession.Middle.Run(game =>
        {
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.sell, "herb", 3)
            );
            // The restrictions are in place before the screen opens. Only raising the price is
            // allowed, and the other flags keep their defaults.
            game.GetService<CacheDataController>()
                .AddCacheData(
                    UIConst.SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME,
                    new ItemRequestRestrictions { IsPriceUpAllowed = true }
                );
            game.Tap("trade-bubble-buy");
            // Each control must answer with the message. The long wait after it lets the message
            // disappear, so the next round cannot mistake the old one for its own.
            foreach (string forbidden in new[] { "Deal!", "No, thank you", "Lower the price", "menu-chat", "step" })
                game.TapWithoutWaiting(forbidden)
                    .Wait(Moment / 4)
                    .ExpectVisible("notifications.not_available_in_tutorial".Translate())
                    .Wait(Moment * 2);
            // The blacksmith is still there with his price unsettled, so none of the forbidden
            // taps had an effect.
            game.ExpectVisible("Bram the blacksmith")
                .Tap("Raise the price")
                .Wait(Moment)
                .ExpectVisible($"{HigherPrice}");
        });

    [Fact]
    public void The_arrows_lead_to_each_citizen_once() =>
        RunWithStorage(storage =>
        {
            // The citizen x has two trades, but only the first one is listed. Haggling with y and z changes nothing.
            UpdateTrades(
                storage,
                energy: 2,
                CreateTradeWith("x", "a"),
                CreateTradeWith("x", "again"),
                CreateTradeWith("y", "b", CityRequestStatusType.PriceLow),
                CreateTradeWith("z", "c", CityRequestStatusType.PriceHigh)
            );
            string[] listed = ["a", "b", "c"];
            // The order wraps around at the end: after "c" comes "a". The trade "again" is never
            // reached, because x is already listed with "a".
            Assert.Equal(["b", "c", "a"], listed.Select(uid => GetNeighbour(uid, isNext: true)));
            Assert.Equal(["c", "a", "b"], listed.Select(uid => GetNeighbour(uid, isNext: false)));

            // With a single trade, there is no next one.
            UpdateTrades(storage, energy: 2, CreateTradeWith("x", "a"));
            Assert.Null(GetNeighbour("a", isNext: true));
            // The two directions differ for a single trade: the next one is null, but the previous
            // one is the trade itself.
            Assert.Equal("a", GetNeighbour("a", isNext: false));

            string GetNeighbour(string uid, bool isNext) => storage.GetNextOrPreviousItemRequest(uid, isNext)?.Uid;
        });

    /// <summary>
    /// The trades here have ModeEnergyUp -3 and ModeEnergyDown 4. Rejecting reverses the sign: a
    /// raised price gives back 3, and a lowered one takes 4 away.
    /// </summary>
    [Theory]
    [InlineData(CityRequestStatusType.Normal, "0", true)]
    [InlineData(CityRequestStatusType.PriceHigh, "+3", true)]
    [InlineData(CityRequestStatusType.PriceLow, "-4", false)] // The player has only 2 energy, and cannot return 4.
    public void Rejecting_a_citizen_undoes_the_haggling(CityRequestStatusType status, string energy, bool isPossible) =>
        RunWithStorage(storage =>
        {
            UpdateTrades(storage, energy: 2, CreateTradeWith("x", "a", status));
            // Looks the trade up by the citizen in TargetId and not by the trade's uid, which is
            // "a" here.
            var trade = storage.GetItemRequest("x");
            Assert.Equal(energy, trade.RejectEnergy);
            Assert.Equal(isPossible, trade.IsCanReject);
        });

    [Fact]
    public void A_better_price_costs_three_energy() =>
        RunWithStorage(storage =>
        {
            UpdateTrades(storage, energy: 2, CreateTradeWith("x", "a"));
            Assert.False(storage.GetItemRequest("x").IsCanMakeDealBetter);

            // Exactly the cost is enough: 3 energy allows a higher price, while 2 does not.
            UpdateTrades(storage, energy: 3, CreateTradeWith("x", "a"));
            Assert.True(storage.GetItemRequest("x").IsCanMakeDealBetter);
        });

    /// <summary>Runs a test that changes only the client's list of trades, and restores the list afterwards.</summary>
    static void RunWithStorage(Action<ItemRequestsStorage> test) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            test(game.GetService<ItemRequestsStorage>());
            game.RunTurn(turn => turn.Refresh(Remote.RemoteEventName.city_requests));
        });

    /// <summary>
    /// Replaces the whole list and the energy in the client without any request to the server, so a
    /// test can call it several times with different states.
    /// </summary>
    static void UpdateTrades(ItemRequestsStorage storage, int energy, params List<CityRequestClientView> trades) =>
        storage.UpdateData(
            new()
            {
                Energy = energy,
                EnergyMax = 10,
                Requests = trades,
            }
        );

    static CityRequestClientView CreateTradeWith(
        string citizen,
        string uid,
        CityRequestStatusType status = CityRequestStatusType.Normal
    )
    {
        var trade = CreateTrade(ItemRequestType.buy, "wood", 5);
        trade.Uid = uid;
        // This is what tells the citizens apart. CitizenId is the same for all of these trades, so
        // it cannot be what the arrows go by.
        trade.TargetId = citizen;
        trade.CitizenId = "citizen_bard";
        trade.Status = status;
        // The two amounts differ, so a result shows by its size which of them was used.
        trade.ModeEnergyUp = -3;
        trade.ModeEnergyDown = 4;
        return trade;
    }
}
