/*
 * Checks how runes and enchantments get into items, and that unsuitable ones are refused without
 * being used up. The refusals are provoked by requests sent straight through RemoteCommunication,
 * while the other tests use the item card and its insert popup. There, a row of candidates has one
 * selected entry, and the insert button applies it to the item in the UI cache. The results are
 * then read from the client's inventory, from the cache or from recorded analytics calls.
 * FindScrollView gives access to the row and needs an open popup.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tests.Logging;
using Korvo.UI;
using Korvo.Workshop;

public sealed class ImprovementTests : CraftFixture
{
    const string Sword = "wpn_sword_warrior_02";
    const string Helmet = "chr_helms_heavy_02";

    /// <summary>
    /// The third case uses a sword and a rune that are refused for unmet requirements and not for a
    /// bad fit, so it expects another code.
    /// </summary>
    [Theory]
    [
        InlineData("late", Helmet, "rune_ember_1", "error_rune_does_not_fit"),
        InlineData("late", Sword, "catalyst_01", "error_rune_does_not_fit")
    ]
    [
        InlineData("middle", Sword, "rune_ember_1", "error_requirements"),
        InlineData("late", Helmet, "ench_oak_1", "error_enchantment_does_not_fit")
    ]
    public void Runes_and_enchantments_that_do_not_fit_are_refused_and_kept(
        string game,
        string gear,
        string improvement,
        string refusal
    ) =>
        new SavedGameRunner(this, game).Run(() =>
        {
            // Grants a fresh item, so that its unique id is known. The config is searched by BID
            // because granting needs the numeric or textual ID of the template.
            string gearUid = QueryServer(turn =>
                turn.Grant(ItemType.ITEM.Of(turn.Config.ItemArtifacts.Find(x => x.BID == gear).ID))[0].Id
            );
            // The improvement is not granted, so the saved game must contain it. Find would return
            // null otherwise, and reading Id would throw.
            string improvementUid = QueryServer(turn =>
                turn.Account.Inventory.Find(item => item.TemplateId == improvement).Id
            );
            long countBefore = CountOwned(improvement);

            // Stays null until a reply arrives, so the comparison below also fails if the server
            // does not answer at all.
            string error = null;
            var remote = _pair.GetService<RemoteCommunication>();
            // The catalyst does not have this prefix, so it is deliberately sent as if it were a
            // rune.
            if (improvement.StartsWith("ench"))
                remote.InvokeEvent(
                    RemoteEventName.enchant_item,
                    new EnchantItemModel { ItemId = gearUid, EnchantmentId = improvementUid },
                    reply => error = reply.Error
                );
            else
                remote.InvokeEvent(
                    RemoteEventName.rune_insert,
                    new InsertRuneModel { ItemId = gearUid, RuneId = improvementUid },
                    reply => error = reply.Error
                );
            // The reply comes through a callback, and client and server need some frames to
            // exchange the messages.
            _pair.Step(5);
            Assert.Equal(refusal, error);
            Assert.Equal(countBefore, CountOwned(improvement));
        });

    [Fact]
    public void A_rune_can_be_inserted_into_one_item_of_a_stack_and_replaced() =>
        PlaySession.Late.Run(game =>
        {
            var runes = game.GetService<RuneController>();
            // The count must be exactly four, because the test later expects three items to remain
            // in the stack.
            var stack = game
                .Inventory.AllItems.Values.OfType<ItemArtifact>()
                .First(item => item is { IsCanHaveRune: true, Count: 4 });
            game.OpenItemCard(stack).Tap("rune").ExpectVisible("Its socket is empty").SaveScreenshot("rune-insert.png");
            Assert.Equal(9, runes.Runes.Count);

            game.Tap("next").Wait(1);
            var second = runes.Runes[1];
            Assert.Same(second, runes.SelectedRune);

            // One of three equal runes is used up, and one of the four items leaves the stack.
            game.Tap("insert").ExpectVisible("The rune is set!");
            Assert.Equal(2, second.ItemCount);
            // The item with the rune is no longer equal to the others, so it cannot stay in their
            // stack.
            Assert.Equal(3, game.Inventory.GetItem(stack.ItemId).ItemCount);

            // The inserted rune is not offered again.
            game.Tap("rune").ExpectVisible("Will be lost:");
            // The centre of the row on the screen, from which the drag and the tap below are
            // measured.
            var middle = Driver.GetScreenPoint("catcher");
            Assert.Equal("RuneChangePopupNode", Screen.CurrentNode);
            // Two runes of this kind are still owned, but the kind is left out as a whole. That
            // makes eight entries instead of nine.
            Assert.DoesNotContain(second, runes.Runes);
            Assert.Equal(8, runes.Runes.Count);

            // If the player releases the row between two runes, it must stop at one of them.
            game.Drag(middle, middle with { X = middle.X - 100 }).Wait(5).SaveScreenshot("rune-change.png");
            var row = FindScrollView();
            var chosen = runes.SelectedRune;
            // Proves that the drag has moved the row at all, since the popup starts at the first
            // rune.
            Assert.NotSame(runes.Runes[0], chosen);
            // The ends of the row are 0 and 1, so eight runes have seven gaps. The third rune,
            // with index 2, lies at 2 / 7, about 0.286.
            float positionInRow = (float)runes.Runes.IndexOf(chosen) / (runes.Runes.Count - 1); // From 0 to 1.
            Assert.Equal(positionInRow, row.NormalizedPosition.X, 3);

            // A tap on a rune also moves the row to it.
            game.Tap(middle with { X = middle.X + 100 }).Wait(1);
            var next = runes.SelectedRune;
            // The tap was to the right of the centre, so the neighbour with the next higher index
            // must be selected. This needs a chosen rune that is not the last.
            Assert.Equal(runes.Runes.IndexOf(chosen) + 1, runes.Runes.IndexOf(next));

            game.Tap("insert");
            // The cached item is the one that the card shows. It must now have the new rune in
            // place of the first one.
            Assert.Equal(
                next.ItemId,
                game.GetService<CacheDataController>().GetData<ItemArtifact>(UIConst.SELECTED_ITEM_CACHE_NAME).RuneId
            );
        });

    [Fact]
    public void The_only_matching_enchantment_can_be_applied_to_equipped_armour() =>
        PlaySession.Late.Run(game =>
        {
            var armour = game
                .Inventory.EquippedItems.Values.OfType<ItemArtifact>()
                .First(item => item.Config.Slot == ArtifactSlot.BODY);

            // Without any enchantment, there is only a message.
            game.RunTurn(turn =>
                turn.Account.Inventory.FindAll(item => item.Types == ItemType.ENCHANT_ITEM)
                    .ForEach(item => turn.SpendItem(item.Id))
            );
            // The message names no item, so the armour must be in the cache before the card is
            // opened.
            game.SetUiCache(UIConst.SELECTED_ITEM_CACHE_NAME, armour)
                .SendUiMessage(ArtifactPopupView.OpenMessage)
                .Tap("enchant")
                .ExpectVisible("No new enchantment")
                .GoBack();

            game.RunTurn(turn => turn.Grant(ItemType.ENCHANT_ITEM.Of("ench_oak_2")))
                .Tap("enchant")
                .Tap("catcher")
                .Wait(1);
            // With a single entry, index / (count - 1) would divide by zero. The row must rest at
            // exactly 0 instead.
            Assert.Equal(0, FindScrollView().NormalizedPosition.X);
            game.ExpectVisible("Blessing of the Old Oak")
                .SaveScreenshot("enchant-insert.png")
                .Tap("insert")
                .ExpectVisible("The enchantment holds!")
                .SaveScreenshot("enchanted.png");

            // The values are random, within the limits of this enchantment.
            var rolls = game
                .Inventory.GetArtifactByUID(armour.Uid)
                .GetEnchantDto()
                .Characteristics.ToDictionary(roll => roll.Id, roll => roll.Value);
            Assert.InRange(rolls["btl_armor"], 2, 4);
            Assert.InRange(rolls["hp"], 90, 140);
        });

    /// <summary>
    /// The name of the button is also the key under which the analytics report the inserted id.
    /// </summary>
    [Theory]
    [InlineData(Sword, "rune", "rune_insert"), InlineData(Helmet, "enchant", "enchant_insert")]
    public void Analytics_report_the_inserted_rune_or_enchantment_not_the_replaced_one(
        string gear,
        string button,
        string name
    ) =>
        Late.Run(() =>
        {
            var item = Game.GiveImprovedItem(gear);
            string uid = item.Uid;
            // Kept as a string before the insertion, because the item will refer to the new
            // improvement afterwards.
            string replacedId = GetInsertedId(item);
            // Recording starts after the item was given, so the calls made while preparing it are
            // not counted.
            using var services = new ServiceRecorder().Start();
            Game.OpenItemCard(item).Tap(button).Tap("insert");

            item = Game.Inventory.GetArtifactByUID(uid);
            Assert.NotEqual(replacedId, GetInsertedId(item));
            // Single also fails if the event is reported twice. The space after the name excludes
            // events whose names merely begin with it.
            Assert.Contains(
                $"\"{button}\":\"{GetInsertedId(item)}\",\"item\":\"{item.ItemId}\"",
                Assert.Single(services.Calls, call => call.StartsWith($"analytics {name} "))
            );

            string GetInsertedId(ItemArtifact item) => gear == Sword ? item.RuneId : item.EnchantId;
        });

    /// <summary>
    /// Takes the first visible view with an InsertPopupView, for runes and enchantments alike.
    /// First throws if no such popup is open.
    /// </summary>
    static ScrollView FindScrollView() =>
        View
            .All.First(view => view.IsVisible && view.GetComponent<InsertPopupView>())
            .Object.GetComponentInChildren<ScrollView>();
}
