namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>
/// A mastery level of a recipe. The player reaches it with a number of crafts, and it improves the recipe in one way.
/// </summary>
[IsBase]
public class RecipeUpgrade
{
    public RecipeUpgradeType Type;
    public string SmallIcon;

    /// <summary>How often the player has crafted the recipe.</summary>
    public int CurrentProgress;

    /// <summary>The number of crafts at the previous level.</summary>
    public int MinProgress;

    /// <summary>The number of crafts that this level requires.</summary>
    public int MaxProgress;

    public ItemBase AdditionalReward;
    readonly string _description;

    public RecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory)
    {
        Type = record.Type;
        SmallIcon = record.SmallIcon;
        MinProgress = record.MinProgress;
        MaxProgress = record.MaxProgress;
        _description = record.DescriptionKey;

        var reward = record.UpgradeReward;
        if (reward == null)
            return;
        AdditionalReward = itemFactory.GetItem(reward);
        if (AdditionalReward == null)
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create additional reward item in recipe {Type} ugrade {reward.Type}:{reward.Id}:{reward.Value}"
            );
    }

    /// <summary>The translated description, despite the name.</summary>
    public string DescriptionKey => _description.Translate();
    public bool IsCompleted => CurrentProgress >= MaxProgress;
    public float CompletePercent => GetCompletePercent();
    public int[] ProgressData => [CurrentProgress, MaxProgress];
    public int TotalProgress => MaxProgress;

    /// <summary>Whether the player has not reached the previous level yet.</summary>
    public bool IsNeedShowMaxProgress => !IsCompleted && CurrentProgress < MinProgress;

    /// <summary>Whether the player is working towards this level.</summary>
    public bool IsNeedShowCurrentProgress => !IsCompleted && CurrentProgress >= MinProgress;
    public bool IsAdditionalRewardExist => AdditionalReward != null && !IsCompleted;

    /// <summary>The name under which a view registers the icon of the reward.</summary>
    [Unused]
    public string TransformId => "reward_icon";

    /// <summary>Returns the progress from the previous level to this one, from 0 to 1.</summary>
    public float GetCompletePercent()
    {
        if (CurrentProgress <= MinProgress)
            return 0;
        if (IsCompleted)
            return 1;
        return (float)(CurrentProgress - MinProgress) / (MaxProgress - MinProgress);
    }
}
