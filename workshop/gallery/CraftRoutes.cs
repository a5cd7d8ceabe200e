/*
 * Opens the crafting popups, either by tapping through the forge or by sending a message. The
 * chest and time stone popups are opened by message, so the item they are about is put into the UI
 * cache beforehand. The speed-up popup needs a craft that is still running, which StartCraft
 * provides.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

sealed class CraftRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["CraftItemPopupNode"] = game => game.Tap("Craft").Tap("Forge").Tap("Mastery"),
            ["SpeedUpCraftPopupNode"] = game => StartCraft(game, "make_greatsword_1").Tap("making #1"),
            ["IntermediateCraftPopupNode"] = game => game.Tap("Decide"),
            ["ChestRewardDescriptionPopupNode"] = game =>
                game.SetUiCache(
                        UIConst.SELECTED_CHEST_CACHE_NAME,
                        game.GetService<ItemFactory>().GetItem(ItemType.LOOTBOX.Of("chest_runic"))
                    )
                    .SendUiMessage("ShowChestRewardDescriptionPopupNode"),
            ["TimeStoneWarningPopupNode"] = game =>
                game.SetUiCache(
                        UIConst.CRAFT_SELECTED_BOOSTER_CACHE_NAME,
                        game.GetService<ItemFactory>().GetItem(ItemType.CRAFT_BOOSTER.Of("stone_2"))
                    )
                    .SendUiMessage("show_time_stone_warning_node"),
        };

    /// <summary>Starts a new craft, because those of the saved game may already be finished.</summary>
    static Driver StartCraft(Driver game, string recipe)
    {
        game.Pair.RunTurn(turn =>
        {
            // Grants what the recipe asks for before the request, so that the start does not
            // depend on what earlier routes have left in the inventory.
            turn.GrantBeyondLimits(turn.Config.CraftRecipesMap[recipe].Ingredients);
            turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = recipe });
            // The craft was started on the server and not by a tap, so the client has to be told
            // of it before its entry can be tapped.
            turn.Refresh(RemoteEventName.player);
        });
        return game.WaitForIdle();
    }
}
