namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.Player;

/// <summary>Receives the crafting speed of each building. Ignores buildings that the player does not have.</summary>
public sealed class BuildingEfficiencyUpdateLogicLogic(
    AsyncDeserialize deserialize,
    PlayerHouses houses,
    CraftStorage craftStorage
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<Dictionary<string, int>>(
            jsonObject,
            record =>
            {
                foreach (var (houseType, efficiency) in record)
                    houses.GetHouseByType(houseType)?.UpdateEfficiency(efficiency);
                craftStorage.UpdateBuildingEfficiency();
                craftStorage.UpdateAllCraftSlotsEfficiency();
            }
        );
}
