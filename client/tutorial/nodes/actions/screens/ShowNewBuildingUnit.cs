namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Shows a building that is new to the player, as a reward.</summary>
public sealed class ShowNewBuildingUnit : TutorialUnit
{
    [Names(NamesAttribute.Id)]
    ValueInput<string> BuildingId;
    RewardModel _rewardModel;

    [Inject]
    void Construct(RewardModel rewardModel) => _rewardModel = rewardModel;

    protected override void Definition()
    {
        base.Definition();
        BuildingId = ValueInput(nameof(BuildingId), "");
    }

    protected override void InnerAction() =>
        _rewardModel.AddRewards(
            new NewBuildingSoftTutorRewardContainer { NewBuildingId = _flow.GetValue(BuildingId) },
            "Test",
            isNeedCreateFlyItems: false
        );
}
