/*
 * Goes through the craft, merge, rune and enchantment popups in one drawn game. Each measurement
 * passes a function that leads the game to the right place and returns the last tap or message,
 * which is the part to be timed. The steps share one account, so their order matters: the first
 * three use crafts that the save already has, and these are cleared before a new craft is started.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Bench.DrawnGame;

/// <summary>
/// Measures the popups for crafts, merges, runes and enchantments. Popups with a countdown allocate once a second.
/// </summary>
static class CraftPopupsBench
{
    const string Sword = "wpn_sword_warrior_02";

    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        // This popup is left by tapping a point on the screen. Where no leave action is given,
        // null is passed on to MeasureOpening.
        Measure(
            "speed-up next to a slot",
            () => PrepareTap(game, "ShowSpeedUpButton"),
            leave: () => game.Tap("900,300")
        );
        Measure("a running craft", () => PrepareTap(game, "making"));
        Measure("stopped chain", () => PrepareTap(game, "Decide"));

        // Has to come after the measurements above, which tap on the save's crafts.
        game.RunTurn(turn =>
        {
            turn.Account.RunningCrafts.Clear();
            turn.Refresh(RemoteEventName.player);
        });
        // Whenever the function is called, it starts and finishes a new craft, because collecting
        // uses the craft up. Leaving means declining the offer.
        Measure(
            "collecting with an offer",
            () => PrepareTap(FinishLuckyCraft(), "TakeCraftButton"),
            leave: () => game.Tap("Keep this one").Wait(2)
        );
        Measure("merge", () => PrepareTap(game.Tap("Craft").Tap("Merging"), "Merge"));
        Measure("merge card", () => PrepareTap(game.Tap("Craft"), "odds"));
        Measure(
            "merge confirmation",
            () => PrepareMessage(game.Tap("Craft").Tap("Merge"), "show_merge_confirm_popup_node")
        );
        Measure("inserting a rune", () => PrepareTap(game.Tap("Storage").Tap("Weapons").Tap("StoredGear"), "rune"));
        Measure("changing a rune", () => PrepareTap(game.OpenItemCard(game.GiveImprovedItem(Sword)), "rune"));
        Measure("no matching rune", () => PrepareMessage(game.Tap("Storage"), "show_create_rune_cunfirm_popup_node"));
        Measure("enchanting", () => PrepareTap(game.OpenItemCard(game.GiveImprovedItem()), "enchant"));
        // One chest is enough for this measurement; it is put into the cache again before the
        // message.
        var chest = game.GetService<ItemFactory>().GetItem(ItemType.LOOTBOX.Of("chest_runic"));
        Measure(
            "chest contents",
            () =>
                PrepareMessage(
                    game.SetUiCache(UIConst.SELECTED_CHEST_CACHE_NAME, chest),
                    "ShowChestRewardDescriptionPopupNode"
                )
        );
        // The driver opens the popup and goes back during preparation. The message then opens it
        // again, and that second opening is measured.
        Measure(
            "items used up by a craft",
            () =>
                PrepareMessage(
                    game.OpenConsumptionPopup(game.GiveImprovedItem()).GoBack(),
                    "show_artifact_consumption_node"
                )
        );
        Measure("a full storage", () => PrepareMessage(game, "show_inventory_take_overlimit_popup_node"));

        void Measure(string name, Func<Action> approach, Action leave = null) =>
            game.MeasureOpening(name, approach, leave);

        // Two minutes of waiting let the craft finish. The outcomes are set last, so that no
        // random roll during the start or the wait can use them up before the craft is collected.
        Driver FinishLuckyCraft() =>
            game.RunTurn(turn =>
                {
                    turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = "make_bow_1" });
                    turn.Refresh(RemoteEventName.player);
                })
                .Wait(TimeSpan.FromMinutes(2))
                .SetNextOutcomes(false, false, false, false, true); // Only the last random roll succeeds: the offer.
    }
}
