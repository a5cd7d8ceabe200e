/*
 * Walks through the storage as a player does and checks selling, locking, use of scrolls, the
 * questions before a craft and the purchase of a slot. A Walk starts the game in a given state and
 * hands a Driver to the test's lambda. The Driver's calls chain: gestures work on the screen, Act
 * changes the account directly, and Send passes a message without a tap. Sight tells which node
 * and texts are showing, and the inventory and cache tell what the client holds.
 */
namespace Korvo.Tests.Items;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

[Collection(nameof(OneClient))]
public sealed class StorageWalks
{
    /// <summary>
    /// Node name to compare with Sight.Node; the button that leads there is tapped by its label,
    /// "Storage".
    /// </summary>
    const string Storage = "InventoryScreenNode";

    static ItemBase Selected(Driver game) => game.Get<CacheDataController>().GetData<ItemBase>("SelectedItem");

    [Fact]
    public void A_player_looks_through_the_storage_locks_and_sells() =>
        Walk.Late.Through(game =>
        {
            game.Tap("Storage").See("Storage 1 weapons").Expect("room");
            game.Tap("Magic").See("Storage 2 magic").Tap("Runes");
            Assert.All(
                game.Inventory.SelectedMainCategory.SelectedSubCategory.Items,
                item => Assert.IsType<RuneItem>(item)
            );
            Assert.Empty(Sight.Find("StoredEnchantment"));

            game.Tap("Weapons").Tap("Blades").Tap("shelf/4").See("Storage 3 card");
            // Kept for its price and ItemId, which are needed again after the last sword is sold.
            var blades = Selected(game);
            game.Tap("lock").See("Storage 4 locked").Tap("Unlock it to sell");
            Assert.Equal("ItemPopupNode", Sight.Node);
            Assert.True(Selected(game).IsLocked);
            Assert.Equal(4L, Selected(game).ItemCount);

            long coins = game.Has("soft");
            long price = blades.CostValue;
            // Unlocks first, since a locked item cannot be sold. From a starting amount of one,
            // the three taps give 2, 3 and 2, which leaves two of the four swords.
            game.Tap("lock").Tap("Sell").Tap("more").Tap("more").Tap("fewer").See("Storage 5 sell").Tap("confirm");
            Assert.Equal("ItemPopupNode", Sight.Node);
            Assert.Equal(2L, Selected(game).ItemCount);
            Assert.Equal(coins + 2 * price, game.Has("soft"));

            // The knob's place can be looked up here because the tap on Sell has already run when
            // C# evaluates the arguments. The drag selects both remaining swords, and selling them
            // closes the card.
            game.Tap("Sell")
                .Drag(Driver.PlaceOf("slider/knob"), Driver.PlaceOf("more"))
                .Expect((2 * price).ToString("N0", CultureInfo.InvariantCulture))
                .Tap("confirm");
            Assert.Equal(Storage, Sight.Node);
            Assert.Null(game.Inventory.GetItem(blades.ItemId));
            Assert.Equal(coins + 4 * price, game.Has("soft"));

            game.Tap("Magic").Tap("Catalysts");
            // Two kinds of catalyst are expected. Each is sold out in one round, which moves the
            // other up for the next.
            for (int kinds = 2; kinds > 0; kinds--)
                game.Tap("StoredItem").Tap("Sell").Drag("slider/knob", "more").Tap("confirm");
            game.Expect("empty").Wait(3).See("Storage 6 empty");
        });

    [Fact]
    public void Every_kind_has_its_card_and_sells_in_part_and_whole() =>
        Walk.Late.Through(game =>
        {
            game.Tap("Storage");
            // Sorting puts unsellable items first and GroupBy keeps the order, so the last of a
            // group is sellable if its type has such an item. The array is built before the loop,
            // so later sales do not alter the choice.
            var kinds = game
                .Inventory.AllItems.Values.Where(item => item.IsVisible && item.ItemCount > 2)
                .OrderBy(item => item.IsCanBeSold)
                .GroupBy(item => item.GetType())
                .Select(kind => kind.Last())
                .ToArray();
            // Keeps the loop from passing with hardly any types to test.
            Assert.True(kinds.Length >= 11);
            foreach (var item in kinds)
            {
                game.OpenCard(item).See($"Card {item.GetType().Name}");
                var card = Sight.Node;
                var count = item.ItemCount;
                var coins = game.Has("soft");
                if (!item.IsCanBeSold)
                {
                    Assert.Empty(Sight.Find("Sell"));
                    game.Back();
                    continue;
                }
                game.Tap("Sell").Tap("confirm");
                Assert.Equal(card, Sight.Node);
                // The dialog was confirmed untouched and sells one piece: a stack of five must now
                // show 4.
                Assert.Equal($"{count - 1:N0}", Sight.Find("amount")[0].Get<Label>().Text);
                game.Tap("Sell").Drag("slider/knob", "more").Tap("confirm").Wait(2);
                Assert.Equal(Storage, Sight.Node);
                Assert.Equal(coins + count * item.CostValue, game.Has("soft"));
            }
        });

    /// <summary>
    /// The stacks begin with three unlocked pieces. The padlock must act on the stack as one, so
    /// the count stays 3 after shutting and after opening it.
    /// </summary>
    [Theory]
    [
        InlineData("rune_ember_1"),
        InlineData("ench_owl"),
        InlineData("catalyst_01"),
        InlineData("stone_1"),
        InlineData("scroll_1"),
        InlineData("dye_sun")
    ]
    [InlineData("skin_antlers"), InlineData("pattern_sun")]
    public void The_padlock_shuts_and_opens_the_whole_stack(string id) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.OpenCard(game.Inventory.GetItem(id));
            foreach (bool isLocked in new[] { true, false })
            {
                game.Tap("lock").Expect(isLocked ? "shut" : "open");
                Assert.Equal(isLocked, Selected(game).IsLocked);
                Assert.Equal(3L, Selected(game).ItemCount);
            }
        });

    /// <summary>
    /// Act first takes away all but one of the second item, whose card must survive the earlier
    /// sale. At least one must exist, or the slice [1..] throws.
    /// </summary>
    [Theory]
    [InlineData("ench_owl", "ench_oak_1"), InlineData("rune_ember_1", "rune_ember_2")]
    public void A_sale_in_part_closes_no_later_card_and_a_card_that_is_gone_sells_nothing(string sold, string next) =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Act(turn =>
                turn.Account.Inventory.FindAll(item => item.TemplateId == next)[1..].ForEach(item => turn.Take(item.Id))
            );
            game.OpenCard(game.Inventory.GetItem(sold)).Tap("Sell").Tap("confirm").Back();
            game.OpenCard(game.Inventory.GetItem(next)).Tap("Sell").Back();
            // Compares just the ending, which does not tie the check to the card of one item type;
            // that of ench_owl is EnchantInfoPopupNode.
            Assert.EndsWith("InfoPopupNode", Sight.Node);
            Assert.Equal(1L, Selected(game).ItemCount);

            View.Live.First(view => view.IsVisible && view.Get<SellingCardView>()).Object.Destroy();
            // Rest lets the destruction of the card finish before the signal arrives. The second
            // Rest, below, gives a wrongly started sale time to show in the count.
            game.Rest().Get<GameMessenger>().RaiseEvent(new SellItemSignal { ItemsToSell = [Selected(game).Uid] });
            Assert.Equal(1, game.Rest().Inventory.GetItem(next).ItemCount);
        });

    /// <summary>
    /// The pieces are asked about in the order they are passed. Once the helmet is accepted its
    /// name must be gone, leaving the sword as the one in question.
    /// </summary>
    [Fact]
    public void The_question_before_a_craft_shows_each_piece_in_its_turn() =>
        Walk.Late.Undrawn.Through(game =>
        {
            var helmet = game.GiveAdorned();
            var sword = game.GiveAdorned("wpn_sword_warrior_02");
            game.AskToConsume(helmet, sword)
                .Expect(helmet.ItemNameLocalized)
                .Tap("Use it")
                .Expect(sword.ItemNameLocalized);
            Assert.DoesNotContain(helmet.ItemNameLocalized, Sight.Texts);
        });

    [Fact]
    public void What_is_being_locked_cannot_be_offered_for_sale() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.OpenCard(game.Inventory.GetItem("ench_owl"));
            var sell = Driver.PlaceOf("Sell");
            // Touch does not wait for the lock to be set, so the tap on the remembered place falls
            // in between. No sell dialog may open, and the lock must still take hold.
            game.Touch("lock").Tap(sell);
            Assert.Equal("EnchantInfoPopupNode", Sight.Node);
            Assert.True(Selected(game).IsLocked);
        });

    [Fact]
    public void A_piece_with_a_look_goes_only_after_a_warning() =>
        Walk.Middle.Through(game =>
        {
            game.OpenCard(game.GiveAdorned("wpn_sword_warrior_04")).See("Card runed weapon").Back();
            var helmet = game.GiveAdorned();
            long plumes = game.Inventory.GetSkinCount("skin_plume_red");
            game.Tap("Storage").Tap("Armour").See("Storage 7 adorned").OpenCard(helmet).See("Card adorned helmet");
            game.Tap("Sell").Tap("confirm").See("Storage 8 warning").Tap("Keep it");
            Assert.Equal("SellPopupNode", Sight.Node);
            Assert.Equal(helmet, game.Inventory.GetItemByUid(helmet.Uid));

            // Noted before the sale, to look for the helmet once it is gone.
            string uid = helmet.Uid;
            game.Tap("confirm").Tap("Sell anyway");
            Assert.Equal(Storage, Sight.Node);
            Assert.Null(game.Inventory.GetItemByUid(uid));
            Assert.Equal(plumes + 1, game.Inventory.GetSkinCount("skin_plume_red"));
        });

    /// <summary>
    /// The grant fills up to 999,999,999, so 400 wool in stock would bring 999,999,599 more. The
    /// far end of the slider must select an amount that can be sold, or a dialog would report the
    /// refusal.
    /// </summary>
    [Fact]
    public void Nobody_is_offered_more_than_he_has_however_much_that_is() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Act(turn =>
                turn.GrantBeyondLimits([ItemType.COIN.Of("wool", 999_999_999 - turn.Account.Count("wool"))])
            );
            game.GoHome()
                .OpenCard(game.Inventory.GetItem("wool"))
                .Tap("Sell")
                .Drag("slider/knob", "more")
                .Tap("confirm");
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Fact]
    public void A_refused_sale_is_explained_and_changes_nothing() =>
        Walk.Late.Through(game =>
        {
            game.AllowErrors("error_item_locked");
            var runes = game.Inventory.GetItem("rune_ember_1");
            long coins = game.Has("soft");
            // The lock is set on the account after the sell dialog opened, so the refusal comes on
            // confirm, not from the card.
            game.Tap("Storage")
                .OpenCard(runes)
                .Tap("Sell")
                .Act(turn => turn.Account.Item(runes.Uid).Locked = true)
                .Tap("confirm")
                .See("Storage 9 refused");
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Equal(coins, game.Has("soft"));
            // Refreshes the player at the end, because the lock was set on the account behind the
            // open dialog.
            game.Act(turn => turn.Refresh(RemoteEventName.player));
        });

    [Fact]
    public void Scrolls_are_used_until_enough_are_at_work() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.AllowErrors("error_scrolls_at_work");
            game.Act(turn => turn.Grant(ItemType.TIME_SCROLL.Of("scroll_1", 20)));
            var scroll = (AccelerationScrollItem)game.Inventory.GetItem("scroll_1");
            // The 20 scrolls granted above let the limit come before the stack runs out. The
            // variable left holds the count before each use, so at 23 the check expects 22.
            for (long left = scroll.ItemCount; !scroll.IsFullStacked; left--)
            {
                game.Tap("Storage").OpenCard(scroll).Tap("Use");
                Assert.Equal(Driver.Town, Sight.Node);
                Assert.Equal(left - 1, scroll.ItemCount);
            }
            long kept = scroll.ItemCount;
            game.Tap("Town hall").Tap("bolt").Expect("At work for another").GoHome();
            game.Tap("Storage").OpenCard(scroll).Expect("At work for another").Expect("Enough are at work");
            game.Send("AccelerateScrollUseCurrent");
            Assert.Equal("ItemPopupNode", Sight.Node);
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Equal(kept, scroll.ItemCount);
        });

    [Fact]
    public void A_worn_piece_is_locked_and_its_card_closes_when_it_is_taken_off() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Opens the card of a worn piece, which can be locked but not sold. Taking the piece
            // off must close the card and show the town.
            Gallery.Open(game, "ArtifactPopupNode");
            Assert.Empty(Sight.Find("Sell"));
            game.Tap("lock").Expect("shut");
            Assert.True(Selected(game).IsLocked);
            game.Send("ItemHeroTakeOff");
            Assert.Equal(Driver.Town, Sight.Node);
        });

    /// <summary>
    /// Two pieces await an answer. Accepting them singly takes two taps and accepting all takes
    /// one; a refusal or a step back, written as null, stops the craft at once.
    /// </summary>
    [Theory]
    [
        InlineData("Use it", 2, true),
        InlineData("Use all", 1, true),
        InlineData("Keep it", 1, false),
        InlineData(null, 1, false)
    ]
    public void A_craft_goes_on_only_when_every_piece_is_accepted(string button, int taps, bool goesOn) =>
        Walk.New.Undrawn.Through(game =>
        {
            Gallery.Open(game, "ArtifactConsumptionPopupNode");
            for (int tap = 0; tap < taps; tap++)
            {
                Assert.NotEqual(Driver.Town, Sight.Node);
                // On the last piece there is nothing more to accept together, so "Use all" must be
                // gone.
                Assert.Equal(tap == 0, Sight.Find("Use all").Any());
                _ = button == null ? game.Back() : game.Tap(button);
            }
            var plan = game.Get<CacheDataController>().GetData<CraftDetailedInfo>(UIConst.CRAFT_DETAILS_CACHE_NAME);
            Assert.Equal(Driver.Town, Sight.Node);
            Assert.Equal(goesOn, plan.IsItemsForCraftInProcess);
            Assert.Equal(goesOn, plan.IsItemsForCraftFullyAccepted);
        });

    [Theory]
    [InlineData(true, "The shop is closed"), InlineData(false, "You can't afford this")]
    public void Nobody_is_left_waiting_for_a_slot(bool isMaintenanceNear, string told) =>
        Walk.New.Undrawn.Through(game =>
        {
            // A start 200 seconds ahead is near enough for the shop to refuse the purchase.
            if (isMaintenanceNear)
                game.Get<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                    (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200;
            game.Act(turn => turn.Grant(ItemType.COIN.Of("hard", 100)));
            game.Send(AddSlotPopupView.OpenMessage).Tap("Buy").Expect("use_ruby_popup_view.spend".Translate());
            if (!isMaintenanceNear)
                game.Act(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.Count("hard"))));
            // The first row is refused because of the coming maintenance, the second because its
            // gems were paid away after the question appeared.
            game.Tap("use_ruby_popup_view.spend".Translate());
            Assert.Contains(Sight.Texts, text => text.Contains(told));
            game.Tap("OK");
            Assert.Equal(Driver.Town, Sight.Node);
            Assert.False(DialogWindow.IsAnyShowed);
        });
}
