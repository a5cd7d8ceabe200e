/*
 * Opens crafting popups by taps, or by a message for the chest description. That one has no tapped
 * chest to describe, so Choose names the chest before the message is sent.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class CraftWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["CraftItemPopupNode"] = game => game.Tap("Craft").Tap("Forge").Tap("Mastery"),
        ["SpeedUpCraftPopupNode"] = game => game.Tap("making"),
        ["IntermediateCraftPopupNode"] = game => game.Tap("Decide"),
        ["ChestRewardDescriptionPopupNode"] = game => game
            .Choose(UIConst.SELECTED_CHEST_CACHE_NAME, game.Get<ItemFactory>().GetItem(ItemType.LOOTBOX.Of("chest_runic"), null))
            .Send("ShowChestRewardDescriptionPopupNode"),
    };
}
