namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;

/// <summary>Presents a new building to the player like a reward, unless he has already upgraded it further.</summary>
[Unused]
public sealed class ShowNewBuildingUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> BuildingId;
    RewardModel _rewardModel;
    PlayerHouses _houses;

    [Inject]
    void Construct(RewardModel rewardModel, PlayerHouses houses)
    {
        _rewardModel = rewardModel;
        _houses = houses;
    }

    protected override void Definition()
    {
        base.Definition();
        BuildingId = ValueInput(nameof(BuildingId), "");
    }

    protected override void InnerAction()
    {
        string buildingId = _flow.GetValue(BuildingId);
        if (_houses.GetHouse(buildingId, isCanReturnOldVersion: false) == null)
            return;

        _rewardModel.AddRewards(
            new NewBuildingSoftTutorRewardContainer { NewBuildingId = buildingId },
            message: "Test", // This kind of reward does not show it.
            isNeedCreateFlyItems: false
        );
    }
}
