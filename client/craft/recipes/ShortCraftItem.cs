/*
 * Presents a recipe's config through the members of a shown item. Each value is read from the
 * config on access, and ownership is looked up in the craft storage each time, so an existing
 * object reflects a recipe that the player gains later.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;

/// <summary>A recipe as it is shown in rewards and offers.</summary>
public sealed class ShortCraftItem(CraftRecipeDto recipeConfig, CraftStorage craftStorage, ItemContext context)
    : ShownItem(context)
{
    public override ItemType ItemType => ItemType.RECIPE;
    public override string ItemIcon => recipeConfig.Icon;
    public override string ItemIconSmall => ItemIcon;
    public override long BaseItemCount => 1;
    public override Rarity ItemRarity => recipeConfig.Rarity;
    /// <summary>
    /// Uid and ItemId both return the config's Id, but IsCraftAvailable looks up TemplateId, so
    /// don't use these two as keys for that map.
    /// </summary>
    public override string Uid => recipeConfig.Id;
    public override string ItemId => recipeConfig.Id;
    public override string MainCategory => "";
    public override string SubCatagory => "";
    public override int ItemLevel => recipeConfig.Level;
    public override string ItemNameLocalized => GetText(recipeConfig.Name);
    public override string LocalizedDescription => GetText(recipeConfig.Description);

    public CraftRecipeDto RecipeConfig => recipeConfig;

    /// <summary>Whether the player has the recipe.</summary>
    public bool IsCraftAvailable => craftStorage.RecipesMapByTemplate.ContainsKey(recipeConfig.TemplateId);

    [Unused]
    public string TooltipDescription =>
        IsCraftAvailable ? ItemNameLocalized : "locked_recipe_tooltip_label".Translate();

    public sealed class Factory : Factory<CraftRecipeDto, ShortCraftItem>;
}
