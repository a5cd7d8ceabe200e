/*
 * Compares how often a recipe must be crafted with the progress in the craft storage. The progress
 * is read on each access, so the item stays current without being updated, whereas the name key is
 * looked up once.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Protocol;

/// <summary>Requires that a recipe was crafted a number of times.</summary>
public sealed class RecipeRequirementItem(ShortItemDto requirement, DynamicConfig cfg, CraftStorage craftStorage)
    : BaseRequirementItem(requirement)
{
    /// <summary>
    /// A null id is replaced because a dictionary lookup throws on a null key.
    /// </summary>
    readonly string _recipeNameKey = cfg.RecipesNameCache.GetValueOrDefault(requirement.Id ?? "");

    public int ProgressNeed => (int)Requirement.Value;
    public int ProgressCurrent => craftStorage.GetRecipeProgress(Requirement.Id);

    /// <summary>
    /// The cast prevents integer division: 3 of 4 gives 0.75, not 0. Progress beyond the need
    /// exceeds 1.
    /// </summary>
    [Unused]
    public float ProgressValue => ProgressNeed == 0 ? 0 : (float)ProgressCurrent / ProgressNeed;
    public int[] ProgressData => [ProgressCurrent, ProgressNeed];
    public string RecipeName => _recipeNameKey?.Translate() ?? "";

    /// <summary>Whether the player could already craft the required recipe.</summary>
    public bool IsRequirementRecipeOpen => craftStorage.GetRecipeData(Requirement.Id)?.IsRequirementsComplete ?? true;

    public sealed class RecipeRequirementItemFactory : Factory<ShortItemDto, RecipeRequirementItem>;
}
