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
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    static int GetEnergy(Driver game) => game.GetService<ItemRequestsStorage>().CurrentEnergy;

    /// <summary>Replaces all open trades by these, for the masters of the forge and the farm.</summary>
    static void ReplaceTrades(Driver game, params CityRequestClientView[] trades) =>
        game.RunTurn(turn =>
            {
                var open = turn.Account.Trades.Open;
                var places = new[] { ("house_forge", "citizen_blacksmith"), ("house_farm", "citizen_farmer") };
                open.Clear();
                foreach (var (wish, (house, master)) in trades.Zip(places))
                {
                    wish.Uid = turn.Account.CreateUid();
                    wish.TargetId = house;
                    wish.CitizenId = master;
                    wish.Description = "forge_planks.text";
                    wish.EnergyNormal = 1;
                    wish.ModeEnergyUp = -5;
                    wish.ModeEnergyDown = 3;
                    wish.RequestCostMultiplier = 2;
                    wish.Result = CreatePrice(100);
                    wish.ResultUp = CreatePrice(140);
                    wish.ResultDown = CreatePrice(70);
                    wish.imageTop ??= wish.RequestType.ToString();
                    open.Add(wish);
                }
                turn.Refresh(Remote.RemoteEventName.city_requests);

                static List<ShortItemDto> CreatePrice(int coins) => [ItemType.COIN.Of("soft", coins)];
            })
            .WaitForIdle();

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
            int bells = 0;
            using var listening = game.GetService<GameMessenger>()
                .Subscribe<PlayAudioEventSignal>(signal => bells += signal.EventReference.Path == "customer" ? 1 : 0);
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.sell, "herb", 3)
            );
            Assert.Equal(1, bells);
            var coins = game.GetCurrencyAmount("soft");
            var energy = GetEnergy(game);
            game.CheckScreen("Trade 1 town")
                .Tap("trade-bubble-buy")
                .ExpectVisible("Bram the blacksmith")
                .CheckScreen("Trade 2 buyer");
            game.Tap("Raise the price").CheckScreen("Trade 3 haggling").Wait(Moment).ExpectVisible("140");
            Assert.Equal(energy - 5, GetEnergy(game));
            game.Tap("menu-chat")
                .Wait(Moment)
                .TapWithoutWaiting("menu-chat")
                .Wait(Moment / 4)
                .ExpectVisible("error_talked_already".Translate());
            int afterChat = GetEnergy(game);
            game.Tap("Deal!").Wait(Moment).ExpectVisible("Farmer Linde").CheckScreen("Trade 4 seller");
            Assert.Equal(coins + 140, game.GetCurrencyAmount("soft"));
            Assert.Equal(afterChat, GetEnergy(game));

            game.Tap("Deal!").Wait(Moment);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(coins + 40, game.GetCurrencyAmount("soft"));
        });

    /// <summary>The next trade has the same "Deal!" button at the same place.</summary>
    [Fact]
    public void Tapping_three_times_trades_with_only_one_citizen() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, "wood", 5),
                CreateTrade(ItemRequestType.buy, "wood", 5)
            );
            long coins = game.GetCurrencyAmount("soft");
            game.Tap("trade-bubble-buy");
            var deal = Driver.GetScreenPoint("Deal!");
            for (int i = 0; i < 3; i++)
                game.TapWithoutWaiting(deal).Wait(0.5);
            game.ExpectVisible("Farmer Linde");
            Assert.Equal(coins + 100, game.GetCurrencyAmount("soft"));
        });

    [Theory]
    [InlineData("plank", ItemType.COIN, "Sawn at the sawmill. Wood that has made up its mind.")]
    [InlineData("wpn_sword_warrior_01", ItemType.BASE_ITEM, "Apprentice's Blade")]
    public void A_missing_requested_item_leads_to_its_recipe_and_back(string thing, ItemType type, string recipe) =>
        PlaySession.Middle.Run(game =>
        {
            ReplaceTrades(
                game,
                CreateTrade(ItemRequestType.buy, thing, 900, type),
                CreateTrade(ItemRequestType.buy, "wood", 90_000)
            );
            game.Tap("trade-bubble-buy")
                .ExpectVisible("Bram the blacksmith")
                .CheckScreen("Trade lacking")
                .Tap("craft")
                .WaitForIdle();
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            game.ExpectVisible(recipe).GoBack().ExpectVisible("Bram the blacksmith");
            game.Tap("next").ExpectVisible("Farmer Linde");
            Assert.Empty(Screen.FindObjects("craft"));
        });

    [Fact]
    public void A_citizen_who_arrives_during_a_trade_can_be_selected() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
            game.Tap("trade-bubble-buy");
            Assert.Empty(Screen.FindObjects("next"));
            game.RunTurn(turn =>
                {
                    turn.AddRandomTrade();
                    turn.Refresh(Remote.RemoteEventName.city_requests);
                })
                .Tap("next");
            Assert.Empty(Screen.FindObjects("Bram the blacksmith"));
        });

    [Fact]
    public void A_reward_that_arrives_with_the_last_trade_is_shown() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
            game.Tap("trade-bubble-buy").TapWithoutWaiting("Deal!").ShowReward(RewardsType.Simple).Tap("Collect");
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
            game.RunTurn(turn =>
            {
                foreach (var piece in turn.Account.Inventory)
                    if (piece.TemplateId.StartsWith("wpn_axe_warrior_01"))
                        piece.Locked = true;
                turn.GrantBeyondLimits(ItemType.ITEM.Of("wpn_axe_warrior_01_rare", 2));
            });
            var wish = CreateTrade(ItemRequestType.buy, "wpn_axe_warrior_01", 2, ItemType.BASE_ITEM);
            wish.imageTop = "special";
            ReplaceTrades(game, wish, CreateTrade(ItemRequestType.gift, "herb", 3));
            game.Tap("trade-bubble-special")
                .CheckScreen("Trade 5 special")
                .Tap("Deal!")
                .CheckScreen("Trade 6 precious")
                .Tap("Keep it")
                .Wait(Moment);
            Assert.Equal(2, game.GetService<ItemRequestsStorage>().EnergyProgressData.Count);
            game.Tap("No, thank you").CheckScreen("Trade 7 warning").Tap("Let them stay").Wait(Moment);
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
            game.RunTurn(turn => turn.Account.Trades.SpentEnergy = 999);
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
            game.Tap("Lower the price")
                .Wait(Moment)
                .TapWithoutWaiting("Raise the price")
                .Wait(Moment / 4)
                .ExpectVisible("error_price_settled".Translate())
                .ReturnToTown();

            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.CountItems("soft"))));
            ReplaceTrades(game, CreateTrade(ItemRequestType.sell, "herb", 3));
            game.Tap("trade-bubble-sell")
                .TapWithoutWaiting("Deal!")
                .Wait(Moment / 4)
                .ExpectVisible("error_no_money".Translate())
                .ReturnToTown();

            // The message must not offer more room for gear, which would not help with materials.
            game.RunTurn(turn => turn.GrantBeyondLimits(ItemType.COIN.Of("herb", 90_000)));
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
            game.AllowErrors("error_citizen_gone");
            ReplaceTrades(game, CreateTrade(ItemRequestType.buy, "wood", 5));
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
            game.GetService<CacheDataController>()
                .AddCacheData(
                    UIConst.SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME,
                    new ItemRequestRestrictions { IsPriceUpAllowed = true }
                );
            game.Tap("trade-bubble-buy");
            foreach (string forbidden in new[] { "Deal!", "No, thank you", "Lower the price", "menu-chat", "step" })
                game.TapWithoutWaiting(forbidden)
                    .Wait(Moment / 4)
                    .ExpectVisible("notifications.not_available_in_tutorial".Translate())
                    .Wait(Moment * 2);
            game.ExpectVisible("Bram the blacksmith").Tap("Raise the price").Wait(Moment).ExpectVisible("140");
        });

    [Fact]
    public void Each_citizen_is_listed_once_and_rejecting_one_undoes_the_haggling() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var storage = game.GetService<ItemRequestsStorage>();
            Show(
                2,
                Record("a", "x"),
                Record("again", "x"),
                Record("b", "y", CityRequestStatusType.PriceLow),
                Record("c", "z", CityRequestStatusType.PriceHigh)
            );
            Assert.Equal(
                ["b", "c", "a"],
                new[] { "a", "b", "c" }.Select(uid => storage.GetNextOrPreviousItemRequest(uid, isNext: true).Uid)
            );
            Assert.Equal(
                ["c", "a", "b"],
                new[] { "a", "b", "c" }.Select(uid => storage.GetNextOrPreviousItemRequest(uid, isNext: false).Uid)
            );
            Assert.Equal(
                [("0", true), ("-4", false), ("+3", true)],
                new[] { "x", "y", "z" }
                    .Select(storage.GetItemRequest)
                    .Select(request => (request.RejectEnergy, request.IsCanReject))
            );

            Assert.False(storage.GetItemRequest("x").IsCanMakeDealBetter);
            Show(3, Record("a", "x"));
            Assert.True(storage.GetItemRequest("x").IsCanMakeDealBetter);
            Assert.Null(storage.GetNextOrPreviousItemRequest("a", isNext: true));
            Assert.Equal("a", storage.GetNextOrPreviousItemRequest("a", isNext: false).Uid);
            game.RunTurn(turn => turn.Refresh(Remote.RemoteEventName.city_requests)).WaitForIdle();

            void Show(int energy, params List<CityRequestClientView> records) =>
                storage.UpdateData(
                    new()
                    {
                        Energy = energy,
                        EnergyMax = 10,
                        Requests = records,
                    }
                );

            static CityRequestClientView Record(
                string uid,
                string who,
                CityRequestStatusType status = CityRequestStatusType.Normal
            )
            {
                var wish = CreateTrade(ItemRequestType.buy, "wood", 5);
                wish.Uid = uid;
                wish.TargetId = who;
                wish.CitizenId = "citizen_bard";
                wish.Status = status;
                wish.ModeEnergyUp = -3;
                wish.ModeEnergyDown = 4;
                return wish;
            }
        });
}
