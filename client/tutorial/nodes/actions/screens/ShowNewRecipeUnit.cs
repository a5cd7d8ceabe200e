namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Presents a new recipe to the player like a reward.</summary>
[Unused]
public sealed class ShowNewRecipeUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> RecipeId;
    RewardModel _rewardModel;

    [Inject]
    void Construct(RewardModel rewardModel) => _rewardModel = rewardModel;

    protected override void Definition()
    {
        base.Definition();
        RecipeId = ValueInput(nameof(RecipeId), "");
    }

    protected override void InnerAction() =>
        _rewardModel.AddRewards(
            new NewRecipeSoftTutorRewardContainer { NewRecipeId = _flow.GetValue(RecipeId) },
            message: "Test", // This kind of reward does not show it.
            isNeedCreateFlyItems: false
        );
}
