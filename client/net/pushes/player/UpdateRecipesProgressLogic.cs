namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;

/// <summary>Takes how often the player has made each thing.</summary>
public sealed class UpdateRecipesProgressLogic(AsyncDeserialize deserialize, CraftStorage craftStorage) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCraftRecipeStatisticViewContainer>(
            jsonObject,
            record => craftStorage.UpdateRecipesProgress(record.CraftRecipeStatistic ?? [])
        );
}
