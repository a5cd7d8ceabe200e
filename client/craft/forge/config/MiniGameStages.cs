namespace Korvo.MiniGame;

using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>Finds the stages for forging a recipe.</summary>
static class MiniGameStages
{
    /// <summary>Returns an empty list if the recipe cannot be crafted by hand.</summary>
    public static List<MiniGameVisualState> GetStages(this ClientConfigs configs, CraftItem recipe)
    {
        if (recipe == null || !configs.MiniGameItemsConfig.TryGetItemsData(recipe, out var data))
            return [];
        return configs.MiniGameStatesTemplateConfig.GetTemplateById(data.StatesTemplateId).States ?? [];
    }
}
