/*
 * Passes the pushed craft statistics to CraftStorage; if the record has none, an empty collection
 * replaces null, so UpdateRecipesProgress is still called.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;

/// <summary>Receives how often the player has crafted each recipe.</summary>
public sealed class UpdateRecipesProgressLogic(AsyncDeserialize deserialize, CraftStorage craftStorage) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCraftRecipeStatisticViewContainer>(
            jsonObject,
            record => craftStorage.UpdateRecipesProgress(record.CraftRecipeStatistic ?? [])
        );
}
