/*
 * Looks up the icon of the unlocked recipe in the config once, at construction, after the base
 * class has copied the common data and created any reward.
 */
namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>A mastery level that unlocks another recipe.</summary>
public sealed class UnlockRecipeUpgrade : RecipeUpgrade
{
    public string NewRecipeId;
    public string RecipeTypeIcon = "";

    public UnlockRecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory, DynamicConfig dynamicConfig)
        : base(record, itemFactory)
    {
        NewRecipeId = record.NewRecipeId;
        // A dictionary lookup throws on a null key, hence the fallback. If the lookup fails, the
        // level still exists, and RecipeTypeIcon keeps its initial value.
        if (dynamicConfig.CraftRecipesMap.TryGetValue(NewRecipeId ?? "", out var recipe))
            RecipeTypeIcon = recipe.Icon;
        else
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Recipe upgrade: can't find new recipe id: {NewRecipeId} level: {record.Order}"
            );
    }

    public sealed class UnlockRecipeUpgradeFactory : Factory<RecipeUpgradeDto, UnlockRecipeUpgrade>;
}
