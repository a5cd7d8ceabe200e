/*
 * Looks up the building by the container's id among the player's houses, so that the screen can
 * present it.
 */
namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A building that the tutorial introduces.</summary>
public sealed class NewBuildingSoftTutorRewardData(ItemFactory itemFactory, PlayerHouses playerHouses)
    : RewardData(itemFactory)
{
    public CityHouse NewBuilding;

    public override void SetRewardContainer(BaseRewardContainer container)
    {
        // The base method is not called, so Rewards stays empty and RewardContainer stays null. A
        // container of another type leaves NewBuilding null without an error.
        if (container is not NewBuildingSoftTutorRewardContainer { NewBuildingId: var id })
            return;
        NewBuilding = playerHouses.GetHouse(id, isCanReturnOldVersion: false);
        if (NewBuilding == null)
            LogError($" Can't find new house id: {id} when creating mastering reward data");
    }

    public sealed class NewBuildingSoftTutorFactory : Factory<NewBuildingSoftTutorRewardData>;
}
