namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;

/// <summary>Takes the recipes that the player has.</summary>
public sealed class UpdateRecipesLogic(AsyncDeserialize deserialize, CraftStorage craftStorage) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCraftRecipeViewContainer>(jsonObject, record => craftStorage.UpdateRecipesData(record.CraftRecipeIds ?? []));
}
