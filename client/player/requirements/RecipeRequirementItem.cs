namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Protocol;

/// <summary>A recipe that must have been made often enough.</summary>
public sealed class RecipeRequirementItem(ShortItemDto requirement, DynamicConfig cfg, CraftStorage craftStorage)
    : BaseRequirementItem(requirement)
{
    readonly string _recipeNameKey = cfg.RecipesNameCache.GetValueOrDefault(requirement.Id ?? "");

    public int ProgressNeed => (int)Requirement.Value;
    public int ProgressCurrent => craftStorage.GetRecipeProgress(Requirement.Id);

    [Unused]
    public float ProgressValue => ProgressNeed == 0 ? 0 : (float)ProgressCurrent / ProgressNeed;
    public int[] ProgressData => [ProgressCurrent, ProgressNeed];
    public string RecipeName => _recipeNameKey?.Translate() ?? "";

    /// <summary>
    /// Whether the player could make the recipe that is required: all that it requires itself is there.
    /// </summary>
    public bool IsRequirementRecipeOpen => craftStorage.GetRecipeData(Requirement.Id)?.IsRequirementsComplete ?? true;

    public sealed class RecipeRequirementItemFactory : Factory<ShortItemDto, RecipeRequirementItem>;
}
