/*
 * Tries to gain coins, items, gifts and offers faster than play allows, with the real game's
 * content, and checks how far a player gets. As runs a turn that prepares the account, while Ask
 * sends the requests a client would send, so the limits under test are those of the request
 * handlers. Load picks a stage of the game to start from. Several tests repeat a request without
 * moving the clock, and then step it to see when the limit opens again.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Ways to get rich without playing, by the game's own requests and as fast as they can be sent.</summary>
public sealed class GainTests() : ServerTest(BuiltContent.Game)
{
    [Fact]
    public void Nobody_is_rewarded_for_having_begun() =>
        Assert.All(
            BuiltContent.Game.Rules.Feats.Achievements,
            goal => Assert.Equal("error_achievement_not_reached", Ask(Ada, take_achievement, goal.Id))
        );

    /// <summary>
    /// Buys ore, crafts knives and sells them again and again, while no time passes. With practice, one ingot makes
    /// more knives.
    /// </summary>
    [Theory]
    [InlineData("new"), InlineData("middle"), InlineData("late")]
    public void Nobody_makes_a_fortune_of_knives_in_no_time(string game)
    {
        const string knife = "make_knife_1";
        Load(game);
        As(
            Ada,
            turn =>
            {
                // The recipe is granted so that each stage of the game can forge. All "hard" is
                // taken away, so what the loop gains cannot come from spending it.
                turn.Grant(ItemType.RECIPE.Of(knife));
                turn.Pay(ItemType.COIN.Of("hard", turn.Account.Count("hard")));
            }
        );
        long coins = Has("soft");
        // The number of rounds only keeps the loop finite. It ends earlier when an ingot or a
        // knife can no longer be made.
        for (int i = 0; i < 500; i++)
        {
            // The reply is ignored on purpose: once no more chests are sold, the ore runs out, and
            // the failed craft below ends the loop.
            if (Has("ore") < 3)
                Ada.Ask(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "chest_wood_1" });
            if (Has("ingot") == 0 && Make("make_ingot") == null)
                break;
            if (Make(knife) is not { } made)
                break;
            Ask(Ada, item_sell, made.Id);
        }
        // A loss is fine, so the range begins at 0. What counts is that the gain stays within 300
        // coins.
        Assert.InRange(Has("soft"), 0, coins + 300);
    }

    /// <summary>Reports the best possible item again and again.</summary>
    [Fact]
    public void Nobody_forges_quicker_than_hands_can()
    {
        Load("late");
        Give(ItemType.COIN.Of("ingot", 1000), ItemType.RECIPE.Of("make_knife_1"));
        int Forge(int times) => Enumerable.Range(0, times).Count(_ => Finish("make_knife_1") == ServerError.OK);
        // All 50 attempts happen at the same moment, so only the first may succeed.
        Assert.Equal(1, Forge(50));
        // One second too early, nothing works. These 50 refused attempts must not restart the
        // wait, since a single second more is enough below.
        Server.Step(TimeSpan.FromSeconds(11));
        Assert.Equal(0, Forge(50));
        Server.Step(TimeSpan.FromSeconds(1));
        Assert.Equal(1, Forge(50));
        // A corrected clock must not delay the player, whether or not the game follows it.
        Server.Time.Now -= TimeSpan.FromMinutes(30);
        Server.Step(TimeSpan.FromSeconds(12));
        Assert.Equal(1, Forge(50));
        // Forging after a year leaves a last time that lies far in the future once the clock is
        // set back. The usual 12 seconds must still be enough.
        Server.Step(TimeSpan.FromDays(365));
        Forge(1);
        Server.Time.Now -= TimeSpan.FromDays(365);
        Server.Step(TimeSpan.FromSeconds(12));
        Assert.Equal(1, Forge(50));
    }

    /// <summary>Claims one item of each recipe, as if the player had forged all of them at the same time.</summary>
    [Fact]
    public void Nobody_forges_several_pieces_at_once()
    {
        Load("late");
        var offers = Offers();
        // Supplies the ingredients of every offer, even beyond the limits, so that a lack of
        // materials cannot be what stops the second piece.
        As(
            Ada,
            turn =>
                offers.ForEach(offer =>
                    turn.GrantBeyondLimits(turn.Config.CraftRecipesMap[offer.TemplateId].Ingredients)
                )
        );
        // An hour is plenty for any one piece, but it must not be counted again for each of the
        // others.
        Server.Step(TimeSpan.FromHours(1));
        Assert.Single(offers, offer => Finish(offer) == ServerError.OK);
    }

    List<MinigameModel> Offers()
    {
        As(Ada, turn => turn.Refresh(minigame));
        Ada.News();
        return Json.Read<MinigameStartModel>(Ada.Last(minigame)).Minigames;
    }

    /// <summary>
    /// Asks for new offers on each attempt. The recipe must be among them, because Find returns
    /// null otherwise.
    /// </summary>
    string Finish(string recipe) => Finish(Offers().Find(offer => offer.TemplateId == recipe));

    /// <summary>
    /// The last item of an offer is the best possible result, so this claims perfect work.
    /// </summary>
    string Finish(MinigameModel offer) =>
        Ada.Ask(minigame, new MiniGameResultModel { Uuid = offer.Uuid, Result = offer.Items[^1].Id }).Error;

    [Fact]
    public void Chests_of_materials_run_out_until_tomorrow()
    {
        // There is money for all twelve attempts, so only the daily limit can stop them after ten.
        Give(ItemType.COIN.Of("soft", 100_000));
        string Buy() => Ada.Ask(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = "chest_wood_1" }).Error;
        Assert.Equal(10, Enumerable.Range(0, 12).Count(_ => Buy() == ServerError.OK));
        Assert.Equal("error_sold_out_today", Buy());
        Server.Step(TimeSpan.FromDays(1));
        Assert.Equal(ServerError.OK, Buy());
    }

    [Fact]
    public void Whoever_rises_gets_no_second_gift_that_day()
    {
        string Take(string gift) => Ada.Ask(buy_in_game_item, new InternalPurchaseRequestDto { Key_code = gift }).Error;
        Assert.Equal(ServerError.OK, Take("gift_daily"));
        // The higher level opens another daily gift, which must count as the one already taken.
        // "gift_crown" is not affected by that.
        As(Ada, turn => turn.Account.Info.Level = 8);
        Assert.Equal("error_gift_taken", Take("gift_daily_2"));
        Assert.Equal(ServerError.OK, Take("gift_crown"));
        Server.Step(TimeSpan.FromDays(1));
        Assert.Equal(ServerError.OK, Take("gift_daily_2"));
    }

    [Fact]
    public void An_offer_that_is_opened_ten_times_is_bought_once()
    {
        Load("late");
        As(Ada, turn => turn.Announce(new PlayerArrived()));
        Ada.News();
        var offer = (OfferPremiumStore)Json.Read<PersonalStoreContainer>(Ada.Last(premium_store)).DynamicPremium[0];
        var wish = new OpenTransactionModel
        {
            ItemId = offer.OfferUuiD,
            ItemType = "OFFER",
            StoreType = "GOOGLE",
        };
        // All ten transactions are opened before the first is completed, so the offer still looks
        // available each time. The check therefore has to happen again when a transaction is
        // processed.
        var opened = Enumerable
            .Range(0, 10)
            .Select(_ => Ada.Ask<SimpleStringModel>(open_transaction, wish).Data)
            .ToList();
        As(Ada, turn => opened.ForEach(_ => HandlerRegistry.Default.Commands["charge"](turn, [])));
        Assert.Single(
            opened,
            id => Ada.Ask(process_transaction, new ProcessTransactionModel { TransactionId = id }).Error == "ok"
        );
    }

    /// <summary>Starts a craft, and finishes it at once.</summary>
    InventoryItemDto Make(string recipe) =>
        Ada.Ask(craft_start, new CraftRequestDto { CraftId = recipe })
            is CraftStartResultModel { StartCraft: { } craft }
        && Ada.Ask(craft_speed_up, new TakeCraftRequestDto { Uid = craft.Uid }) is CraftCollectResultModel made
            ? made.CraftItemDto
            : null;
}
