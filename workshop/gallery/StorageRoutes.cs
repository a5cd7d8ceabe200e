/*
 * Opens the windows for stored items, chests and rewards. Some routes tap through the storage and
 * use what the player already has. Others first grant an item, or put one in the UI cache, and
 * then open the window by message, so they do not depend on the stock. ExitRoutes undoes or
 * answers what a plain step back would leave open.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

sealed class StorageRoutes : IGalleryRoutes
{
    /// <summary>
    /// Arguments are evaluated first, so an improved item is granted before OpenItemCard or
    /// OpenConsumptionPopup starts. Granted items and chests are real and stay in the account,
    /// while ShowReward only displays something.
    /// </summary>
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["ItemPopupNode"] = game => game.Tap("Storage").Tap("Weapons").Tap("StoredGear"),
            ["RuneInfoPopupNode"] = game => game.Tap("Storage").Tap("Magic").Tap("Runes").Tap("StoredRune"),
            ["EnchantInfoPopupNode"] = game => game.Tap("Storage").Tap("Magic").Tap("Charms").Tap("StoredEnchantment"),
            ["RuneInsertPopupNode"] = game => game.Tap("Storage").Tap("Weapons").Tap("StoredGear").Tap("rune"),
            ["RuneChangePopupNode"] = game =>
                game.OpenItemCard(game.GiveImprovedItem("wpn_sword_warrior_02")).Tap("rune"),
            ["EnchantInsertPopupNode"] = game => game.OpenItemCard(game.GiveImprovedItem()).Tap("enchant"),
            ["SellPopupNode"] = game => game.Tap("Storage").Tap("Materials").Tap("StoredItem").Tap("Sell"),
            ["SellWarningPopupNode"] = game => game.OpenItemCard(game.GiveImprovedItem()).Tap("Sell").Tap("confirm"),
            ["ArtifactPopupNode"] = game =>
                game.SetUiCache(
                        UIConst.SELECTED_ITEM_CACHE_NAME,
                        game.Inventory.EquippedItems.Values.OfType<ItemArtifact>().First()
                    )
                    .SendUiMessage(ArtifactPopupView.OpenMessage),
            ["ArtifactConsumptionPopupNode"] = game =>
                game.OpenConsumptionPopup(game.GiveImprovedItem(), game.GiveImprovedItem()),
            ["InventoryIsFullPopupNode"] = game => game.Tap("Storage").Tap("Weapons").Tap("more room"),
            ["InventoryTakeOverlimitPopupNode"] = game =>
                game.RunTurn(turn =>
                    {
                        // Writing and reading the limits as JSON gives a separate object, so the
                        // account keeps its real limit.
                        var full = Json.Read<PlayerLimitClientView>(Json.Write(turn.Account.Limits));
                        // The limit becomes the present count: with 37 items it is 37, which
                        // leaves no room.
                        full.InventorySizeLimit = (int)game.Inventory.ItemsCount;
                        // Only the altered copy is pushed. The message that opens the window
                        // follows the turn, so the client can have the false limit by then.
                        turn.Push(RemoteEventName.player_limit, full);
                    })
                    .SendUiMessage("show_inventory_take_overlimit_popup_node"),
            ["AddSlotPopupNode"] = game => game.SendUiMessage(AddSlotPopupView.OpenMessage),
            ["RewardPopupNode"] = game => game.ShowReward(RewardsType.Simple),
            ["ChestScreenNode"] = game => game.GiveChest("chest_runic"),
            ["NewYearChestScreenNode"] = game => game.GiveChest("chest_winter"),
            ["LadderRewardNode"] = game => game.ShowReward(RewardsType.Ladder),
        };

    /// <summary>
    /// The keys must match those in Routes.
    /// </summary>
    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            // The storage was full only for the picture, so the real limit is restored.
            ["InventoryTakeOverlimitPopupNode"] = game =>
                game.GoBack().RunTurn(turn => turn.Refresh(RemoteEventName.player_limit)),
            // If a better item is offered, the player must accept or refuse it.
            ["RewardPopupNode"] = game =>
            {
                // The pattern matches if at least one such object is on the screen, and takes the
                // first. An empty result means that there is no offer, and going back is enough.
                if (Screen.FindObjects("Keep this one") is [var no, ..])
                    game.Tap(no);
                else
                    game.GoBack();
            },
        };
}
