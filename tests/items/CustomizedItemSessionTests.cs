/*
 * Plays through the client's screens to check which spare piece is used up when several of one
 * kind differ only in their changes. Each test first edits the account inside RunTurn and calls
 * Refresh there, then taps through the screens. It finally reads the account again with
 * GetSpareItems, so that the result is judged by the records and not only by what is displayed.
 */
namespace Korvo.Tests.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>
/// An item with changes is never used up like a plain one, and the player is told everything that he would lose.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CustomizedItemSessionTests
{
    const string Shield = "arm_shield_01_common";
    const string Helmet = "chr_helms_medium_02_rare";

    [Fact]
    public void Copying_a_look_uses_a_plain_spare_first_and_confirms_enchanted_ones() =>
        PlaySession.Late.Run(game =>
        {
            string enchanted = null;
            game.RunTurn(turn =>
            {
                // Without other unworn helmets, the two granted below are the only spares, which
                // the later Assert.Single calls rely on.
                turn.Account.Inventory.RemoveAll(item =>
                    item.TemplateId.StartsWith("chr_helms") && item.Status != ItemStatus.EQUIPPED
                );
                enchanted = turn.Grant(ItemType.ITEM.Of(Helmet))[0].Id;
                var its = turn.Account.GetItem(enchanted).Customization;
                its.Enchantment = new() { Id = "ench_ward_2", Characteristics = [new() { Id = "hp", Value = 30 }] };
                its.Dyes = [new() { DyeTemplate = "dye_sun" }];
                // The plain helmet is granted after the enchanted one, so simply taking the first
                // one granted would use up the wrong piece.
                turn.Grant(ItemType.ITEM.Of(Helmet));
                turn.Refresh(RemoteEventName.player);
            });
            game.Tap("Heroes").Tap("Hloin").Tap("GearSlot #1").Tap("Look").Tap("TransmogChoice").Tap("Apply");
            // This question is about the plain helmet, so it must not mention the enchantment of
            // the other one.
            Assert.DoesNotContain("Tower Ward", Screen.Texts);
            game.Tap("Don't ask again for 24 hours").Tap("Yes");
            Assert.Equal(enchanted, Assert.Single(GetSpareItems(game, Helmet)).Id);

            // The permission for plain items does not include this one.
            game.Tap("GearSlot #1").Tap("Look").Tap("NoTransmog").Tap("Apply");
            // The enchanted helmet is now the only spare left to pay with. The look was taken off
            // above, so that it can be applied again.
            game.Tap("GearSlot #1")
                .Tap("Look")
                .Tap("TransmogChoice")
                .Tap("Apply")
                .CheckScreen("Look uses up an enchanted piece");
            game.ExpectVisible("Tower Ward").ExpectVisible("Sun Dye").Tap("Cancel");
            // Cancelling must leave the helmet in the account.
            Assert.Single(GetSpareItems(game, Helmet));
        });

    [Fact]
    public void A_painted_shield_is_neither_stacked_nor_merged_with_plain_ones() =>
        PlaySession.Late.Run(game =>
        {
            string painted = null;
            game.RunTurn(turn =>
            {
                turn.Account.Inventory.RemoveAll(item =>
                    item.TemplateId == Shield && item.Status != ItemStatus.EQUIPPED
                );
                turn.Account.RunningCrafts.Clear();
                // Three shields are granted and one is painted, which leaves two plain ones for
                // the stack and the merge.
                painted = turn.Grant(ItemType.ITEM.Of(Shield, 3))[0].Id;
                turn.Account.GetItem(painted).Customization.PatternId = "pattern_sun";
                turn.Refresh(RemoteEventName.player, RemoteEventName.player_state_craft_slots);
            });
            game.Pair.RestartClient().StartGame();
            var stack = game.Inventory.GetItem(Shield);
            Assert.Equal((2, false), (stack.ItemCount, stack.IsHaveVisualCustomization));

            game.SelectMerge("merge_arm_shield_01_uncommon").Tap("Merge").Tap("brew").Wait(2).WaitForIdle();
            Assert.Equal(painted, Assert.Single(GetSpareItems(game, Shield)).Id);
            game.ReturnToTown()
                .Tap("Heroes")
                .Tap("Hloin")
                .Tap("GearSlot #4")
                .TapElementOf(item => (item as ItemArtifact)?.Uid == painted, "ShelfGear", "shelf")
                .Tap("Equip");
            // The list need not be empty: a shield of this kind that was worn before becomes a
            // spare itself.
            Assert.DoesNotContain(GetSpareItems(game, Shield), spare => spare.Id == painted);
        });

    /// <summary>
    /// Returns the account's unworn items of exactly this template. The list is filled inside the
    /// callback, so RunTurn must have run it before returning.
    /// </summary>
    static List<InventoryItemDto> GetSpareItems(Driver game, string kind)
    {
        List<InventoryItemDto> spares = null;
        game.RunTurn(turn =>
            spares = turn.Account.Inventory.FindAll(item =>
                item.TemplateId == kind && item.Status != ItemStatus.EQUIPPED
            )
        );
        return spares;
    }
}
