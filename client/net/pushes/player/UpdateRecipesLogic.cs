namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Receives the recipes. They arrive after the player's state, so the UI must be updated again.</summary>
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
