namespace Korvo.MiniGame;

using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>Looks up the stages that the forging of a recipe has.</summary>
static class MiniGameStages
{
    /// <summary>None for a recipe that cannot be forged by hand.</summary>
    public static List<MiniGameVisualState> StagesOf(this ClientConfigs configs, CraftItem recipe) =>
        recipe != null && configs.MiniGameItemsConfig.TryGetItemsData(recipe, out var data)
            ? configs.MiniGameStatesTemplateConfig.GetTemplateById(data.StatesTemplateId).States ?? []
            : [];
}
