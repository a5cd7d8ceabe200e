namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Takes the recipes that the player has. They come after the player himself, so the screens that show them have to
/// look once more.
/// </summary>
public sealed class UpdateRecipesLogic(AsyncDeserialize deserialize, CraftStorage craftStorage, UIMessenger uiMessenger)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCraftRecipeViewContainer>(
            jsonObject,
            record =>
            {
                craftStorage.UpdateRecipesData(record.CraftRecipeIds ?? []);
                uiMessenger.Raise(GameEvents.CRAFT_DATA_UPDATED);
            }
        );
}
