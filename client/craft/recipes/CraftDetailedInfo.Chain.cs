namespace Korvo.Game.Player;

using Korvo.Game.DTO;

// The plan for a chain of crafts: the missing ingredients, and the pieces that the chain would use up.
public sealed partial class CraftDetailedInfo
{
    /// <summary>
    /// How much of each item the plan has already used, by the id of the item. No gear is needed in two rarities, so
    /// these are not counted separately.
    /// </summary>
    readonly Dictionary<string, long> _usedItemsCount = [];

    // ---- the two plans: each instance makes only one of them, and only once ----

    /// <summary>Plans the chain, and returns the materials that expeditions must bring for it.</summary>
    List<ShortItemDto> GetUsedGrindResources()
    {
        PlanCraft(_recipe.recipeConfig); // ReportMissing collects the materials.
        return _usedGrindResources;
    }

    /// <summary>Plans the chain, and returns the work for all intermediate crafts.</summary>
    public int PlanIntermediateWork()
    {
        PlanCraft(_recipe.recipeConfig);
        return TotalStepWork;
    }

    // ---- ingredients ----

    /// <summary>Whether there is a recipe for a missing ingredient, other than the planned recipe itself.</summary>
    bool IsItemCanBeCrafted(ItemBase item) =>
        FindRecipeFor(ToIngredient(item)) is { } source && source.TemplateId != _recipe.ItemId;

    static ShortItemDto ToIngredient(ItemBase item) =>
        item is ItemArtifact gear
            ? new ShortItemDtoWithRarity
            {
                Type = ItemType.BASE_ITEM,
                Id = gear.BaseId,
                MinimalRarity = gear.ItemRarity,
            }
            : ToShortItem(item, item.ItemCount);

    // ---- overrides for the plan ----

    protected override IEnumerable<CraftRecipeDto> KnownRecipes =>
        craftStorage.AllCraftData.Values.SelectMany(data => data.CraftItems.Values).Select(item => item.recipeConfig);

    /// <summary>Only called for <see cref="KnownRecipes"/>, so the recipe always exists.</summary>
    protected override bool CanUse(CraftRecipeDto recipe) =>
        craftStorage.GetRecipeData(recipe.TemplateId).IsRequirementsComplete;

    /// <summary>Items that expeditions can bring are never crafted.</summary>
    protected override CraftRecipeDto FindRecipeFor(ShortItemDto part) =>
        FindExpedition(part.Id) == null ? base.FindRecipeFor(part) : null;

    protected override long CountAvailable(ShortItemDto part)
    {
        if (itemFactory.GetItem(part) is not { } item)
            return 0;

        _ = artifactsStorage.IsHaveItem(item, out long owned, compareVisualIdForArtifacts: false);
        return owned - _usedItemsCount.GetValueOrDefault(part.Id);
    }

    /// <summary>Records the items as used, but does not take them from the player.</summary>
    protected override IEnumerable<ShortItemDto> TakeItems(ShortItemDto part)
    {
        _usedItemsCount[part.Id] = _usedItemsCount.GetValueOrDefault(part.Id) + part.Value;
        AddUsedPieces(itemFactory.GetItem(part));
        return [part]; // Only the server uses the result.
    }

    protected override void ReportMissing(ShortItemDto part, CraftRecipeDto source)
    {
        if (FindExpedition(part.Id) == null)
        {
            if (itemFactory.GetItem(part) is { } item)
                _itemsWhatCanNotBeCrafted.TryAdd(item.ItemId, item);
            return;
        }

        // The plan reports copies of the ingredients, so adding to them does not change the recipe.
        var total = _usedGrindResources.Find(resource => resource.Id == part.Id);
        if (total == null)
            _usedGrindResources.Add(part);
        else
            total.Value += part.Value;
    }
}
