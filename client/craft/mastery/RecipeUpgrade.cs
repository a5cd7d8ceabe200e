namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>
/// One step in mastering a recipe: it is reached by crafting often enough, and improves the recipe in one way.
/// </summary>
[IsBase]
public class RecipeUpgrade
{
    public RecipeUpgradeType Type;
    public string SmallIcon;

    /// <summary>How often the recipe has been crafted.</summary>
    public int CurrentProgress;

    /// <summary>The count at which this step begins.</summary>
    public int MinProgress;

    /// <summary>The count at which this step is reached.</summary>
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
        if (record.UpgradeReward is not { } reward)
            return;
        AdditionalReward = itemFactory.GetItem(reward, null);
        if (AdditionalReward == null)
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create additional reward item in recipe {Type} ugrade {reward.Type}:{reward.Id}:{reward.Value}"
            );
    }

    /// <summary>The description itself, in the player's language.</summary>
    public string DescriptionKey => _description.Translate();
    public bool IsCompleted => CurrentProgress >= MaxProgress;
    public float CompletePercent => GetCompletePercent();
    public int[] ProgressData => [CurrentProgress, MaxProgress];
    public int TotalProgress => MaxProgress;

    /// <summary>The step has not begun.</summary>
    public bool IsNeedShowMaxProgress => !IsCompleted && CurrentProgress < MinProgress;

    /// <summary>The step is under way.</summary>
    public bool IsNeedShowCurrentProgress => !IsCompleted && CurrentProgress >= MinProgress;
    public bool IsAdditionalRewardExist => AdditionalReward != null && !IsCompleted;

    /// <summary>Where the picture of its gift stands in a view.</summary>
    [Unused]
    public string TransformId => "reward_icon";

    /// <summary>How near the player is to this step, from 0 to 1.</summary>
    public float GetCompletePercent()
    {
        if (CurrentProgress <= MinProgress)
            return 0;
        if (IsCompleted)
            return 1;
        return (float)(CurrentProgress - MinProgress) / (MaxProgress - MinProgress);
    }
}
