namespace Korvo.Game.Craft;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Logging;

/// <summary>One step in mastering a recipe: it is reached by crafting often enough, and improves the recipe in one way.</summary>
[IsBase]
public class RecipeUpgrade
{
    public RecipeUpgradeType Type;
    public string SmallIcon;
    /// <summary>How often the recipe has been crafted, and between which of these counts the step lies.</summary>
    public int CurrentProgress, MinProgress, MaxProgress;
    public ItemBase AdditionalReward;
    readonly string _description;

    public RecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory)
    {
        (Type, SmallIcon, MinProgress, MaxProgress) = (record.Type, record.SmallIcon, record.MinProgress, record.MaxProgress);
        _description = record.DescriptionKey;
        if (record.UpgradeReward is { } reward && (AdditionalReward = itemFactory.GetItem(reward, null)) == null)
            VantorLog.LogError(LogCategory.PLAYER_STATE,
                $"Can't create additional reward item in recipe {Type} ugrade {reward.Type}:{reward.Id}:{reward.Value}");
    }

    /// <summary>The description itself, in the player's language.</summary>
    public string DescriptionKey => _description.Translate();
}
