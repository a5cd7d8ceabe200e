/*
 * Presents one recipe record as an item with its ingredients, main result, mastery state and
 * crafting speed. The efficiency and progress given at creation feed GetSpeed and the mastery
 * check. Ingredient and result items are built on first read, while the requirements are checked
 * again on every read.
 */
namespace Korvo.Game.DTO;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;

/// <summary>A recipe together with the building that makes it.</summary>
/// <param name="progress">How often the player has made it.</param>
public sealed class CraftItem(CraftRecipeDto recipe, int efficiency, int progress, RequirementsController requirementsController, ItemContext context)
    : ShownItem(context)
{
    public override ItemType ItemType => ItemType.RECIPE;
    public override string ItemIcon => recipe.Icon;
    public override Rarity ItemRarity => recipe.Rarity;
    public override string Uid => recipe.Id;
    /// <summary>
    /// Records of one recipe at different mastery levels share this id, so craft counts and mastery
    /// steps are matched by it and not by Uid.
    /// </summary>
    public override string ItemId => recipe.TemplateId;
    public override int ItemLevel => recipe.Level;
    public override string ItemNameLocalized => NameOrId(recipe.Name);
    public override string LocalizedDescription => TextOf(recipe.Description);

    public CraftRecipeDto RecipeConfig => recipe;
    public int BuildingEfficiency => efficiency;
    public int Progress => progress;
    public bool IsRequirementsComplete => requirementsController.IsRequirementsCompleted(recipe.UsageRequirements);
    public List<ItemBase> PriceItems => field ??= CreateItems(_context.Factory, [.. recipe.Ingredients ?? []]);
    /// <summary>
    /// Only the first result counts. An empty result list gives null, which is not kept, so the
    /// next read tries again.
    /// </summary>
    public ItemBase MainItemResult => field ??= CreateItems(_context.Factory, recipe.Result).FirstOrDefault();

    /// <summary>All steps of mastery are taken.</summary>
    public bool IsMaxUpgradeReached =>
        !_context.Config.CraftRecipes.Exists(step => step.TemplateId == ItemId && step.UpgradeData is { Order: > 0 } next && progress < next.MaxProgress);

    /// <summary>Turning one material into another is never done on the way to something else.</summary>
    public bool IsChainCraftBlocked() => recipe.Types == "category_recipe_transmute";

    public ModifierTargetType GetTargetModifierType() =>
        recipe.RecipeType == RecipeTypes.Merge ? ModifierTargetType.merge_effectiveness : ModifierTargetType.craft_effectiveness;

    /// <summary>The work that is done on it in an hour.</summary>
    public double GetSpeed()
    {
        // Each step takes the previous value as its base, starting from the efficiency. Only the
        // first step uses recipe.Types, and only the last passes the item's level. At a final
        // speed of 100, CraftSlot turns 50 remaining work into 50 * 3600 / 100 = 1800 seconds.
        var (formulas, type) = (_context.Formulas, GetTargetModifierType());
        double speed = formulas.GetModifiedValue(type, recipe.Types, 0, MathGroup.first, efficiency);
        speed = formulas.GetModifiedValue(type, recipe.HouseType, 0, MathGroup.second, speed);
        speed = formulas.GetModifiedValue(type, recipe.HouseType, 0, MathGroup.general, speed);
        return formulas.GetModifiedValue(type, recipe.HouseType, ItemLevel, MathGroup.third, speed);
    }

    /// <summary>
    /// The type arguments follow the constructor: recipe, efficiency, progress. Swapping the two
    /// ints would still compile.
    /// </summary>
    public sealed class Factory : Factory<CraftRecipeDto, int, int, CraftItem>;
}
