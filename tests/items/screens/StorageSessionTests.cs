/*
 * Plays the storage screen, item cards and the dialogs for selling, locking, crafting and buying
 * slots as a player would, and checks what comes of it. Each test passes a lambda to a
 * PlaySession, which calls it with a Driver. Taps and drags go through the user interface, while
 * RunTurn changes the account directly. Results are read from Screen, the client's inventory and
 * the cached selected item. Later steps of a test build on the state left by earlier ones, so
 * their order matters.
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

/// <summary>
/// xUnit runs the tests of one collection one after another. They need that, since Screen, View and
/// DialogWindow are reached through static members that tests running side by side would share.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StorageSessionTests
{
    const string Storage = "InventoryScreenNode";

    /// <summary>
    /// Reads the cache anew at each call, so an assertion after a lock or a sale sees the item held
    /// there at that moment.
    /// </summary>
    static ItemBase Selected(Driver game) => game.GetService<CacheDataController>().GetData<ItemBase>("SelectedItem");

    [Fact]
    public void The_player_can_browse_the_storage_and_lock_and_sell_items() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("Storage").CheckScreen("Storage 1 weapons").ExpectVisible("room");
            game.Tap("Magic").CheckScreen("Storage 2 magic").Tap("Runes");
            Assert.All(
                game.Inventory.SelectedMainCategory.SelectedSubCategory.Items,
                item => Assert.IsType<RuneItem>(item)
            );
            Assert.Empty(Screen.FindObjects("StoredEnchantment"));

            // These are four equal swords.
            game.Tap("Weapons").Tap("Blades").Tap("shelf/4").CheckScreen("Storage 3 card");
            var blades = Selected(game);
            // On a locked item the sale button reads "Unlock it to sell". Tapping it must leave
            // the card open, the lock on and all four swords in place.
            game.Tap("lock").CheckScreen("Storage 4 locked").Tap("Unlock it to sell");
            Assert.Equal("ItemPopupNode", Screen.CurrentNode);
            Assert.True(Selected(game).IsLocked);
            Assert.Equal(4L, Selected(game).ItemCount);

            // Sells two, then the rest.
            long coins = game.GetCurrencyAmount("soft");
            long price = blades.CostValue;
            // The first tap takes the lock off again. The sell dialog starts at one piece, so
            // more, more, fewer runs through 2 and 3 and back to 2.
            game.Tap("lock")
                .Tap("Sell")
                .Tap("more")
                .Tap("more")
                .Tap("fewer")
                .CheckScreen("Storage 5 sell")
                .Tap("confirm");
            Assert.Equal("ItemPopupNode", Screen.CurrentNode);
            Assert.Equal(2L, Selected(game).ItemCount);
            Assert.Equal(coins + 2 * price, game.GetCurrencyAmount("soft"));

            // C# makes the tap before it evaluates the arguments of Drag, so both points are taken
            // with the dialog open. Pulling the knob as far as the more button selects all that is
            // left. A total of 1500 is looked for as 1,500.
            game.Tap("Sell")
                .Drag(Driver.GetScreenPoint("slider/knob"), Driver.GetScreenPoint("more"))
                .ExpectVisible((2 * price).ToString("N0", CultureInfo.InvariantCulture))
                .Tap("confirm");
            Assert.Equal(Storage, Screen.CurrentNode);
            Assert.Null(game.Inventory.GetItem(blades.ItemId));
            Assert.Equal(coins + 4 * price, game.GetCurrencyAmount("soft"));

            game.Tap("Magic").Tap("Catalysts");
            // Sells a catalyst stack whole, so it leaves the list and the next tap on StoredItem
            // finds the other kind.
            for (int kinds = 2; kinds > 0; kinds--)
                game.Tap("StoredItem").Tap("Sell").Drag("slider/knob", "more").Tap("confirm");
            game.ExpectVisible("empty").Wait(3).CheckScreen("Storage 6 empty");
        });

    [Fact]
    public void Every_item_type_has_a_card_and_can_be_sold_partly_or_completely() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("Storage");
            // More than two pieces are needed, so that at least two remain for the slider after
            // one is sold. False sorts before true and GroupBy keeps that order, so Last picks a
            // sellable item wherever a type has one. ToArray fixes the choice before the sales
            // change the inventory.
            var kinds = game
                .Inventory.AllItems.Values.Where(item => item.IsVisible && item.ItemCount > 2)
                .OrderBy(item => item.IsCanBeSold)
                .GroupBy(item => item.GetType())
                .Select(kind => kind.Last())
                .ToArray();
            Assert.True(kinds.Length >= 11);
            foreach (var item in kinds)
            {
                game.OpenItemCard(item).CheckScreen($"Card {item.GetType().Name}");
                var card = Screen.CurrentNode;
                var count = item.ItemCount;
                var coins = game.GetCurrencyAmount("soft");
                if (!item.IsCanBeSold)
                {
                    Assert.Empty(Screen.FindObjects("Sell"));
                    game.GoBack();
                    continue;
                }
                game.Tap("Sell").Tap("confirm");
                Assert.Equal(card, Screen.CurrentNode);
                Assert.Equal($"{count - 1:N0}", Screen.FindObjects("amount")[0].GetComponent<Label>().Text);
                game.Tap("Sell").Drag("slider/knob", "more").Tap("confirm").Wait(2);
                Assert.Equal(Storage, Screen.CurrentNode);
                // One piece and then count - 1 were sold, so a stack of five brings 1 + 4 = 5
                // prices.
                Assert.Equal(coins + count * item.CostValue, game.GetCurrencyAmount("soft"));
            }
        });

    /// <summary>
    /// Each id must start as an unlocked stack of three. The button toggles, so the first tap shuts
    /// the lock and the second opens it. The unchanged count shows that no single piece is split
    /// off.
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
    public void The_lock_button_locks_and_unlocks_the_whole_stack(string id) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.OpenItemCard(game.Inventory.GetItem(id));
            foreach (bool isLocked in new[] { true, false })
            {
                game.Tap("lock").ExpectVisible(isLocked ? "shut" : "open");
                Assert.Equal(isLocked, Selected(game).IsLocked);
                Assert.Equal(3L, Selected(game).ItemCount);
            }
        });

    /// <summary>
    /// FindAll returns a new list, so items can be spent while walking through it. The slice [1..]
    /// passes over the first match and throws if there is none.
    /// </summary>
    [Theory]
    [InlineData("ench_owl", "ench_oak_1"), InlineData("rune_ember_1", "rune_ember_2")]
    public void A_partial_sale_closes_no_later_card_and_a_closed_card_sells_nothing(string sold, string next) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Leaves a single one of the other item.
            game.RunTurn(turn =>
                turn.Account.Inventory.FindAll(item => item.TemplateId == next)[1..]
                    .ForEach(item => turn.SpendItem(item.Id))
            );

            // One piece goes and the rest stays, so this sale has no card to close. A close left
            // pending would hit the card opened next.
            game.OpenItemCard(game.Inventory.GetItem(sold)).Tap("Sell").Tap("confirm").GoBack();
            game.OpenItemCard(game.Inventory.GetItem(next)).Tap("Sell").GoBack();
            Assert.EndsWith("InfoPopupNode", Screen.CurrentNode);
            Assert.Equal(1L, Selected(game).ItemCount);

            // Removes the card without the normal way of closing it, then raises the sale signal
            // for the item still in the cache. A card that went on listening would sell the last
            // piece.
            View.All.First(view => view.IsVisible && view.GetComponent<SellingCardView>()).Object.Destroy();
            game.WaitForIdle()
                .GetService<GameMessenger>()
                .RaiseEvent(new SellItemSignal { ItemsToSell = [Selected(game).Uid] });
            Assert.Equal(1, game.WaitForIdle().Inventory.GetItem(next).ItemCount);
        });

    [Fact]
    public void The_confirmation_before_a_craft_shows_each_item_in_turn() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var helmet = game.GiveImprovedItem();
            var sword = game.GiveImprovedItem("wpn_sword_warrior_02");
            game.OpenConsumptionPopup(helmet, sword)
                .ExpectVisible(helmet.ItemNameLocalized)
                .Tap("Use it")
                .ExpectVisible(sword.ItemNameLocalized);
            Assert.DoesNotContain(helmet.ItemNameLocalized, Screen.Texts);
        });

    [Fact]
    public void An_item_that_is_being_locked_cannot_be_sold() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.OpenItemCard(game.Inventory.GetItem("ench_owl"));
            // Found before the lock is tapped, because the second tap must hit the place where
            // Sell stood, whatever is there by then.
            var sell = Driver.GetScreenPoint("Sell");
            // Not waiting after the first tap lets the second arrive while the lock is still being
            // set. Staying on the card shows that no sell dialog opened.
            game.TapWithoutWaiting("lock").Tap(sell);
            Assert.Equal("EnchantInfoPopupNode", Screen.CurrentNode);
            Assert.True(Selected(game).IsLocked);
        });

    [Fact]
    public void Selling_an_item_with_a_changed_look_needs_confirmation() =>
        PlaySession.Middle.Run(game =>
        {
            game.OpenItemCard(game.GiveImprovedItem("wpn_sword_warrior_04")).CheckScreen("Card runed weapon").GoBack();
            var helmet = game.GiveImprovedItem();
            // Counted before the sale, which must hand the helmet's plume back as a separate skin.
            long plumes = game.Inventory.GetSkinCount("skin_plume_red");
            game.Tap("Storage")
                .Tap("Armour")
                .CheckScreen("Storage 7 adorned")
                .OpenItemCard(helmet)
                .CheckScreen("Card adorned helmet");
            // Declining leads back to the sell dialog, not to the card, with the helmet still
            // owned. Below, confirm can therefore be tapped again without Sell.
            game.Tap("Sell").Tap("confirm").CheckScreen("Storage 8 warning").Tap("Keep it");
            Assert.Equal("SellPopupNode", Screen.CurrentNode);
            Assert.Equal(helmet, game.Inventory.GetItemByUid(helmet.Uid));

            string uid = helmet.Uid;
            game.Tap("confirm").Tap("Sell anyway");
            Assert.Equal(Storage, Screen.CurrentNode);
            Assert.Null(game.Inventory.GetItemByUid(uid));
            Assert.Equal(plumes + 1, game.Inventory.GetSkinCount("skin_plume_red"));
        });

    /// <summary>
    /// Tops the stock up to 999,999,999: with 1,000 wool in hand the grant is 999,998,999. A
    /// refused sale opens a dialog, so no dialog at the end means that the slider's far end kept to
    /// the stock.
    /// </summary>
    [Fact]
    public void The_sell_slider_never_exceeds_the_owned_amount() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.RunTurn(turn =>
                turn.GrantBeyondLimits([ItemType.COIN.Of("wool", 999_999_999 - turn.Account.CountItems("wool"))])
            );
            game.ReturnToTown()
                .OpenItemCard(game.Inventory.GetItem("wool"))
                .Tap("Sell")
                .Drag("slider/knob", "more")
                .Tap("confirm");
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Fact]
    public void A_refused_sale_is_explained_and_changes_nothing() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("error_item_locked");
            var runes = game.Inventory.GetItem("rune_ember_1");
            long coins = game.GetCurrencyAmount("soft");
            // The turn locks the runes while the sell dialog is already open, so the client still
            // offers a sale that will be refused.
            game.Tap("Storage")
                .OpenItemCard(runes)
                .Tap("Sell")
                .RunTurn(turn => turn.Account.GetItem(runes.Uid).Locked = true)
                .Tap("confirm")
                .CheckScreen("Storage 9 refused");
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Equal(coins, game.GetCurrencyAmount("soft"));
            game.RunTurn(turn => turn.Refresh(RemoteEventName.player));
        });

    [Fact]
    public void Scrolls_can_be_used_until_their_limit_is_reached() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("error_scrolls_at_work");
            game.RunTurn(turn => turn.Grant(ItemType.TIME_SCROLL.Of("scroll_1", 20)));
            var scroll = (AccelerationScrollItem)game.Inventory.GetItem("scroll_1");
            // A use closes the card and leads to the town, so the storage is opened anew in each
            // pass. Starting from 23 scrolls, the first pass expects 22 and the next 21.
            for (long left = scroll.ItemCount; !scroll.IsFullStacked; left--)
            {
                game.Tap("Storage").OpenItemCard(scroll).Tap("Use");
                Assert.Equal(Driver.TownNode, Screen.CurrentNode);
                Assert.Equal(left - 1, scroll.ItemCount);
            }
            long kept = scroll.ItemCount;
            game.Tap("Town hall").Tap("bolt").ExpectVisible("Active boosts:").ReturnToTown();
            game.Tap("Storage")
                .OpenItemCard(scroll)
                .ExpectVisible("Active boosts:")
                .ExpectVisible("Scroll limit reached");
            // Sends the use message directly, now that the card shows the limit. The refusal must
            // keep the card open and use up no scroll.
            game.SendUiMessage("AccelerateScrollUseCurrent");
            Assert.Equal("ItemPopupNode", Screen.CurrentNode);
            Assert.True(DialogWindow.IsAnyShowed);
            Assert.Equal(kept, scroll.ItemCount);
        });

    [Fact]
    public void An_equipped_item_can_be_locked_and_its_card_closes_when_unequipped() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            Gallery.OpenNode(game, "ArtifactPopupNode");
            Assert.Empty(Screen.FindObjects("Sell"));
            game.Tap("lock").ExpectVisible("shut");
            Assert.True(Selected(game).IsLocked);
            game.SendUiMessage("ItemHeroTakeOff");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>
    /// The popup asks about two items. "Use it" accepts one per tap and so needs two taps, "Use
    /// all" accepts both at once, and "Keep it" or going back (null) ends the craft at the first
    /// question.
    /// </summary>
    [Theory]
    [
        InlineData("Use it", 2, true),
        InlineData("Use all", 1, true),
        InlineData("Keep it", 1, false),
        InlineData(null, 1, false)
    ]
    public void A_craft_continues_only_after_every_item_is_confirmed(string button, int taps, bool goesOn) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            Gallery.OpenNode(game, "ArtifactConsumptionPopupNode");
            for (int tap = 0; tap < taps; tap++)
            {
                Assert.NotEqual(Driver.TownNode, Screen.CurrentNode);
                // "Use all" is there while another item follows, so on the first question but not
                // on the second.
                Assert.Equal(tap == 0, Screen.FindObjects("Use all").Any());
                _ = button == null ? game.GoBack() : game.Tap(button);
            }
            var plan = game.GetService<CacheDataController>()
                .GetData<CraftDetailedInfo>(UIConst.CRAFT_DETAILS_CACHE_NAME);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(goesOn, plan.IsItemsForCraftInProcess);
            Assert.Equal(goesOn, plan.IsItemsForCraftFullyAccepted);
        });

    [Theory]
    [InlineData(true, "The shop is closed"), InlineData(false, "You can't afford this")]
    public void A_failed_slot_purchase_shows_a_message_and_returns_to_the_town(
        bool isMaintenanceNear,
        string message
    ) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            if (isMaintenanceNear)
                game.GetService<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                    (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200; // Purchases stop five minutes before.
            // Provides gems to reach the question about spending them, so that the refusal comes
            // after the player confirms.
            game.RunTurn(turn => turn.Grant(ItemType.COIN.Of("hard", 100)));
            game.SendUiMessage(AddSlotPopupView.OpenMessage)
                .Tap("Buy")
                .ExpectVisible("use_ruby_popup_view.spend".Translate());

            // The gems are gone before the player confirms.
            if (!isMaintenanceNear)
                game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.CountItems("hard"))));
            game.Tap("use_ruby_popup_view.spend".Translate());
            Assert.Contains(Screen.Texts, text => text.Contains(message));
            game.Tap("OK");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.False(DialogWindow.IsAnyShowed);
        });

    [Fact]
    public void The_wait_for_more_room_ends_when_the_player_has_read_why_the_purchase_failed() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            int ends = 0;
            game.GetService<UIMessenger>()
                .Subscribe(UIEvents.UIEventsName.HIDE_WAIT_TO_PURCHASE_POPUP_NODE, _ => ends++);
            game.Tap("Storage").Tap("more room").Tap("Buy");
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.CountItems("hard"))));
            game.Tap("use_ruby_popup_view.spend".Translate());
            // The message is on screen but not yet read, so the wait must still be on. OK then
            // ends it, and a second end signal would fail the count.
            Assert.Equal(0, ends);
            game.Tap("OK");
            Assert.Equal(1, ends);
        });
}
