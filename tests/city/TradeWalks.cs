/*
 * Walks a running client through trades with the customers of the town and checks coins, energy,
 * messages and the current screen. Most tests get a Driver from a Walk, replace the open trades of
 * the account with Bring, open the window by a tap on a "trade-bubble-..." and then press its
 * buttons. Act changes the account directly, and the client is told of changed requests by
 * turn.Refresh with city_requests, so a change without it leaves the old customer on the screen.
 * One test feeds ItemRequestsStorage with its own records instead, to check order and energy
 * without any window.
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

/// <summary>The player and those who want to trade with him, by taps.</summary>
[Collection(nameof(OneClient))]
public sealed class TradeWalks
{
    /// <summary>
    /// The usual wait after a press. A quarter of it, half a second, is used to look at a message
    /// soon after a touch, and twice of it, four seconds, lies between two messages that are
    /// checked one after the other.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);

    /// <summary>
    /// Reads what the storage of the client holds and not the account, so a comparison also shows
    /// that a change has reached the client.
    /// </summary>
    static int Energy(Driver game) => game.Get<ItemRequestsStorage>().CurrentEnergy;

    /// <summary>All others go, and the masters of forge and farm come with these wishes.</summary>
    static void Bring(Driver game, params CityRequestClientView[] wishes) =>
        game.Act(turn =>
            {
                var open = turn.Account.Trades.Open;
                var places = new[] { ("house_forge", "citizen_blacksmith"), ("house_farm", "citizen_farmer") };
                open.Clear();
                // Zip pairs the first wish with the blacksmith and the second with the farmer, and
                // stops at the shorter list. A third wish would be dropped without a word, so it
                // needs a third place above.
                foreach (var (wish, (house, master)) in wishes.Zip(places))
                {
                    // Tests pass equal wishes for two customers, so each gets its own id here.
                    wish.Uid = turn.Account.NewUid();
                    wish.TargetId = house;
                    wish.CitizenId = master;
                    wish.Description = "forge_planks.text";
                    wish.EnergyNormal = 1;
                    // Changes to the energy of the player: a raised price takes 5, which the
                    // haggling test checks as "energy - 5", and a lowered one is entered with a
                    // gain of 3.
                    wish.ModeEnergyUp = -5;
                    wish.ModeEnergyDown = 3;
                    wish.RequestCostMultiplier = 2;
                    // The normal, the raised and the lowered price. The tests count on these
                    // numbers, for example on 140 after "Raise the price".
                    wish.Result = Price(100);
                    wish.ResultUp = Price(140);
                    wish.ResultDown = Price(70);
                    // The name of the bubble ends in this text, so a "buy" is opened by
                    // "trade-bubble-buy". A test that has set its own, such as "special", keeps
                    // it.
                    wish.imageTop ??= wish.RequestType.ToString();
                    open.Add(wish);
                }
                // Comes after the loop, so that the client hears of the finished list and not of
                // an empty one.
                turn.Refresh(Remote.RemoteEventName.city_requests);

                // Makes a new list at each call, so the three prices of a wish do not share one.
                static List<ShortItemDto> Price(int coins) => [ItemType.COIN.Of("soft", coins)];
            })
            .Rest();

    /// <summary>
    /// Sets only what is traded. Id, place, master and prices are still missing, and are filled in
    /// by Bring or, for the storage test, by Record. Wood, planks and herbs go by the default type
    /// COIN, while gear needs BASE_ITEM.
    /// </summary>
    static CityRequestClientView Wish(ItemRequestType trade, string id, int count, ItemType type = ItemType.COIN) =>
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

    /// <summary>
    /// The kind of a trade is named from the side of the customer: "buy" brings the player coins
    /// and "sell" costs him some. He gets the raised 140 for his wood and pays the normal 100 for
    /// the herbs, which leaves him 40 more than before.
    /// </summary>
    [Fact]
    public void He_haggles_chats_sells_and_is_led_to_the_next_one() =>
        Walk.Middle.Through(game =>
        {
            int bells = 0;
            // Has to listen before Bring, which sets off the sound, and stays subscribed to the
            // end of the walk. Sounds with another path add 0.
            using var listening = game.Get<GameMessenger>()
                .Subscribe<PlayAudioEventSignal>(signal => bells += signal.EventReference.Path == "customer" ? 1 : 0);
            Bring(game, Wish(ItemRequestType.buy, "wood", 5), Wish(ItemRequestType.sell, "herb", 3));
            // Two customers have come with one refresh, and the bell rings once for both.
            Assert.Equal(1, bells);
            var coins = game.Has("soft");
            var energy = Energy(game);
            game.See("Trade 1 town").Tap("trade-bubble-buy").Expect("Bram the blacksmith").See("Trade 2 buyer");
            game.Tap("Raise the price").See("Trade 3 haggling").Wait(Moment).Expect("140");
            Assert.Equal(energy - 5, Energy(game));
            game.Tap("menu-chat")
                .Wait(Moment)
                .Touch("menu-chat")
                .Wait(Moment / 4)
                .Expect("error_talked_already".Translate());
            // Taken anew after the chat, so that the later comparison is about the deal alone,
            // whatever the chat did to the energy.
            int afterChat = Energy(game);
            game.Tap("Deal!").Wait(Moment).Expect("Farmer Linde").See("Trade 4 seller");
            Assert.Equal(coins + 140, game.Has("soft"));
            Assert.Equal(afterChat, Energy(game));

            game.Tap("Deal!").Wait(Moment);
            // With the last customer served, the window closes by itself and the town is back.
            Assert.Equal(Driver.Town, Sight.Node);
            Assert.Equal(coins + 40, game.Has("soft"));
        });

    /// <summary>"Deal!" looks the same for the next one, and stands at the same place.</summary>
    [Fact]
    public void Who_taps_thrice_trades_with_the_first_one_only() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Both wishes can be met and cost the same, so a deal with the second one by mistake
            // would go through and show up as 200 coins.
            Bring(game, Wish(ItemRequestType.buy, "wood", 5), Wish(ItemRequestType.buy, "wood", 5));
            long coins = game.Has("soft");
            game.Tap("trade-bubble-buy");
            // The place is looked up once. The later touches land there even when the window has
            // already turned to the next customer, where a search for the button would look anew.
            var deal = Driver.PlaceOf("Deal!");
            for (int i = 0; i < 3; i++)
                game.Touch(deal).Wait(0.5);
            game.Expect("Farmer Linde");
            Assert.Equal(coins + 100, game.Has("soft"));
        });

    [Theory]
    [InlineData("plank", ItemType.COIN, "Sawn at the sawmill. Wood that has made up its mind.")]
    [InlineData("wpn_sword_warrior_01", ItemType.BASE_ITEM, "Apprentice's Blade")]
    public void What_somebody_wants_and_nobody_has_made_yet_leads_to_its_recipe_and_back(
        string thing,
        ItemType type,
        string recipe
    ) =>
        Walk.Middle.Through(game =>
        {
            // He has too little for either wish. Only the first offers the way to a recipe, so the
            // missing "craft" at the end shows that a lack alone does not bring up that button.
            Bring(game, Wish(ItemRequestType.buy, thing, 900, type), Wish(ItemRequestType.buy, "wood", 90_000));
            game.Tap("trade-bubble-buy").Expect("Bram the blacksmith").See("Trade lacking").Tap("craft").Rest();
            Assert.Equal("CraftScreenNode", Sight.Node);
            game.Expect(recipe).Back().Expect("Bram the blacksmith");
            game.Tap("next").Expect("Farmer Linde");
            Assert.Empty(Sight.Find("craft"));
        });

    [Fact]
    public void Who_comes_while_another_is_served_can_be_turned_to() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            Bring(game, Wish(ItemRequestType.buy, "wood", 5));
            game.Tap("trade-bubble-buy");
            // With a single customer there is nobody to turn to. The button appears after the
            // refresh below, while the window stays open.
            Assert.Empty(Sight.Find("next"));
            game.Act(turn =>
                {
                    turn.InviteCitizen();
                    turn.Refresh(Remote.RemoteEventName.city_requests);
                })
                .Tap("next");
            // Names only the one who was left, so the test does not depend on whom InviteCitizen
            // brings.
            Assert.Empty(Sight.Find("Bram the blacksmith"));
        });

    [Fact]
    public void A_reward_that_comes_with_the_last_deal_is_seen() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            Bring(game, Wish(ItemRequestType.buy, "wood", 5));
            // No Wait lies between the deal and the reward. The reward has to show up with its
            // "Collect" although the only customer has been served, and the town comes after that.
            game.Tap("trade-bubble-buy").Touch("Deal!").ShowReward(RewardsType.Simple).Tap("Collect");
            Assert.Equal(Driver.Town, Sight.Node);
        });

    /// <summary>A second request would be refused, and the log of the walk would tell.</summary>
    [Fact]
    public void What_is_pressed_twice_is_asked_for_once() =>
        Walk.Middle.Through(game =>
        {
            // The second customer tells whether a press counted twice: were he served by the
            // second "Deal!", he would not be there at the end.
            Bring(game, Wish(ItemRequestType.buy, "wood", 5), Wish(ItemRequestType.sell, "herb", 3));
            game.Tap("trade-bubble-buy")
                .Touch("menu-chat")
                .Touch("menu-chat")
                .Wait(Moment)
                .Touch("Deal!")
                .Touch("Deal!")
                .Wait(Moment)
                .Expect("Farmer Linde");
        });

    [Fact]
    public void He_is_asked_about_precious_pieces_and_before_a_special_price_is_lost() =>
        Walk.Middle.Through(game =>
        {
            game.Act(turn =>
            {
                // Locks the axes that he already has, so that the two rare ones are left for the
                // wish. The loop has to run before the grant, because their id begins with the
                // same text and they would be locked too.
                foreach (var piece in turn.Account.Inventory)
                    if (piece.TemplateId.StartsWith("wpn_axe_warrior_01"))
                        piece.Locked = true;
                turn.GrantBeyondLimits(ItemType.ITEM.Of("wpn_axe_warrior_01_rare", 2));
            });
            var wish = Wish(ItemRequestType.buy, "wpn_axe_warrior_01", 2, ItemType.BASE_ITEM);
            // Has to be set before Bring, which fills in only a missing picture.
            wish.imageTop = "special";
            Bring(game, wish, Wish(ItemRequestType.gift, "herb", 3));
            game.Tap("trade-bubble-special")
                .See("Trade 5 special")
                .Tap("Deal!")
                .See("Trade 6 precious")
                .Tap("Keep it")
                .Wait(Moment);
            // Both customers are still there, so "Keep it" has called off the deal.
            Assert.Equal(2, game.Get<ItemRequestsStorage>().EnergyProgressData.Count);
            // Sending a customer with a special price away asks first, and "Let them stay" keeps
            // him. The next "Deal!" can therefore ask about the precious pieces once more.
            game.Tap("No, thank you").See("Trade 7 warning").Tap("Let them stay").Wait(Moment);
            game.Tap("Deal!").Tap("Give it away").Wait(Moment).Expect("Farmer Linde").See("Trade 8 gift");
        });

    [Fact]
    public void Whoever_lacks_what_is_wanted_is_told_so() =>
        Walk.Middle.Through(game =>
        {
            // Leaves no energy to raise a price. Nothing is refreshed here, so it comes before
            // Bring, which does that.
            game.Act(turn => turn.Account.Trades.SpentEnergy = 999);
            Bring(game, Wish(ItemRequestType.buy, "wood", 9999));
            game.Tap("trade-bubble-buy")
                .Touch("Deal!")
                .Wait(Moment / 4)
                .See("Trade 10 too few")
                .Expect("error_nothing_to_trade".Translate())
                .Wait(Moment * 2);
            game.Touch("Raise the price")
                .Wait(Moment / 4)
                .Expect("error_no_haggling_energy".Translate())
                .Wait(Moment * 2);
            // Lowering works without energy, since it takes none. After it the same touch on
            // "Raise the price" gets another answer, because the price has been settled.
            game.Tap("Lower the price")
                .Wait(Moment)
                .Touch("Raise the price")
                .Wait(Moment / 4)
                .Expect("error_price_settled".Translate())
                .GoHome();

            // Pays away all he has, so that even the normal price of 100 is too much.
            game.Act(turn => turn.Pay(ItemType.COIN.Of("soft", turn.Account.Count("soft"))));
            Bring(game, Wish(ItemRequestType.sell, "herb", 3));
            game.Tap("trade-bubble-sell").Touch("Deal!").Wait(Moment / 4).Expect("error_no_money".Translate()).GoHome();

            // More room for gear, which is sold where that has none, would not help.
            game.Act(turn => turn.GrantBeyondLimits(ItemType.COIN.Of("herb", 90_000)));
            Bring(game, Wish(ItemRequestType.gift, "herb", 3));
            game.Tap("trade-bubble-gift")
                .Touch("Thank you!")
                .Wait(Moment / 4)
                .Expect("notifications.inventory_is_full".Translate());
        });

    [Fact]
    public void A_customer_who_has_gone_meanwhile_is_said_to_be_gone() =>
        Walk.Middle.Through(game =>
        {
            // The refusal is wanted here, so the walk must not count it as a failure.
            game.AllowErrors("error_citizen_gone");
            Bring(game, Wish(ItemRequestType.buy, "wood", 5));
            // The trades are emptied without a Refresh. The client still shows the blacksmith and
            // learns that he has gone only from the answer to "Deal!".
            game.Tap("trade-bubble-buy").Act(turn => turn.Account.Trades.Open.Clear());
            long coins = game.Has("soft");
            game.Tap("Deal!").Wait(Moment).Expect("error_citizen_gone".Translate()).See("Trade 9 gone");
            Assert.Equal(coins, game.Has("soft"));
        });

    [Fact]
    public void A_tutorial_allows_only_what_it_names() =>
        Walk.Middle.Through(game =>
        {
            Bring(game, Wish(ItemRequestType.buy, "wood", 5), Wish(ItemRequestType.sell, "herb", 3));
            // Only raising the price is set to true. The restrictions are in the cache before the
            // window opens, and whatever they leave at its default is refused.
            game.Get<CacheDataController>()
                .AddCacheData(
                    UIConst.SELECTED_ITEM_REQUEST_RESTRICTIONS_CACHE_NAME,
                    new ItemRequestRestrictions { IsPriceUpAllowed = true }
                );
            game.Tap("trade-bubble-buy");
            // The long wait at the end of each round lets the message go, so that the next Expect
            // does not find the one before.
            foreach (string forbidden in new[] { "Deal!", "No, thank you", "Lower the price", "menu-chat", "step" })
                game.Touch(forbidden)
                    .Wait(Moment / 4)
                    .Expect("notifications.not_available_in_tutorial".Translate())
                    .Wait(Moment * 2);
            game.Expect("Bram the blacksmith").Tap("Raise the price").Wait(Moment).Expect("140");
        });

    [Fact]
    public void Each_customer_is_heard_once_and_his_going_undoes_the_haggling() =>
        Walk.New.Undrawn.Through(game =>
        {
            var storage = game.Get<ItemRequestsStorage>();
            // "a" and "again" stand at the same place "x", and the storage counts them as one
            // customer. That leaves a ring of a, b and c, in which c is followed by a.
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
            // Sending somebody away takes back what the haggling did to the energy. A low price
            // gave 4, so y costs 4, which is more than the 2 at hand, and he cannot be sent away.
            // A high price took 3, so z gives 3 back.
            Assert.Equal(
                [("0", true), ("-4", false), ("+3", true)],
                new[] { "x", "y", "z" }
                    .Select(storage.GetItemRequest)
                    .Select(request => (request.RejectEnergy, request.IsCanReject))
            );

            // Raising the price takes 3. An energy of 2 is too little, and exactly 3 is enough.
            Assert.False(storage.GetItemRequest("x").IsCanMakeDealBetter);
            Show(3, Record("a", "x"));
            Assert.True(storage.GetItemRequest("x").IsCanMakeDealBetter);
            // For a single customer the two directions differ: there is no next one, but the
            // previous one is he himself.
            Assert.Null(storage.GetNextOrPreviousItemRequest("a", isNext: true));
            Assert.Equal("a", storage.GetNextOrPreviousItemRequest("a", isNext: false).Uid);
            // Gives the client the requests of the account again in place of the invented ones.
            game.Act(turn => turn.Refresh(Remote.RemoteEventName.city_requests)).Rest();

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
                // These records do not go through Bring, so ids and energy are set here. The
                // amounts 3 and 4 differ, which shows from the result which of them was used.
                var wish = Wish(ItemRequestType.buy, "wood", 5);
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
