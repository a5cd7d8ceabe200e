namespace Korvo.Game.DTO;

using Korvo.Game.Player;

// The requirements and ingredients of the recipe, and the price for speeding it up.
public partial class CraftItem
{
    public List<BaseRequirementItem> AllRequirements = [];

    List<ItemBase> _priceItems;
    List<ItemBase> _speedUpItems;
    Func<long, long> _speedUpCostFunction;

    public bool IsRequirementsComplete =>
        _services.RequirementsController.IsRequirementsCompleted(recipeConfig.UsageRequirements);

    /// <summary>The requirements that are not met yet.</summary>
    public List<BaseRequirementItem> CurrentRequirements => AllRequirements.FindAll(IsUnmet);

    [Unused]
    public BaseRequirementItem MainRequirementItem => FirstUnmet<BaseRequirementItem>();
    public bool IsRequirementContainsRecipeLock => IsNeedRecipeRequirement();

    /// <summary>Whether the player can craft the recipe that this recipe requires.</summary>
    public bool IsRequirementRecipeOpen => FirstUnmet<RecipeRequirementItem>()?.IsRequirementRecipeOpen ?? false;

    public List<ItemBase> PriceItems => GetPriceItems();
    public List<ItemBase> SpeedUpCostItems => GetSpeedUpItems();
    public ItemBase SpeedUpCostInRubies => SpeedUpCostItems is [var first, ..] ? first : null;

    public bool IsNeedRecipeRequirement() => FirstUnmet<RecipeRequirementItem>() != null;

    public List<ItemBase> GetPriceItems() => _priceItems ??= CreatePriceItems();

    /// <summary>
    /// Returns the pieces of gear among the ingredients for which any rarity is allowed, or any above a minimum.
    /// </summary>
    [Unused]
    public List<ItemArtifact> GetBaseItemPrice() =>
        [.. PriceItems.OfType<ItemArtifact>().Where(gear => gear.BaseIdAsTemplate)];

    /// <summary>
    /// Returns the price for speeding up the craft: for one hour, or for the remaining time of a running craft.
    /// </summary>
    public List<ItemBase> GetSpeedUpItems()
    {
        if (_speedUpItems != null)
            return _speedUpItems;

        _speedUpItems = CreateItems(_context.Factory, recipeConfig.SpeedUpCost);
        foreach (var currency in _speedUpItems.OfType<PlayerCurrency>())
            currency.SetCountOverride(SpeedUpCostFunction);
        return _speedUpItems;
    }

    /// <summary>Sets the function that turns the price for one hour into the price for a running craft.</summary>
    public void SetSpeedUpFunction(Func<long, long> function) => _speedUpCostFunction = function;

    public long SpeedUpCostFunction(long currentValue) => _speedUpCostFunction?.Invoke(currentValue) ?? currentValue;

    bool IsUnmet(BaseRequirementItem item) =>
        !_services.RequirementsController.IsRequirementsCompleted(item.Requirement);

    T FirstUnmet<T>()
        where T : BaseRequirementItem
    {
        foreach (var item in AllRequirements)
            if (item is T found && IsUnmet(item))
                return found;
        return null;
    }

    List<BaseRequirementItem> CreateRequirements() =>
        [
            .. (recipeConfig.UsageRequirements ?? [])
                .Select(_context.Factory.GetRequirementItem)
                .Where(x => x != null)
                .Order(new CraftRequirementsComparer()),
        ];

    List<ItemBase> CreatePriceItems()
    {
        var items = new List<ItemBase>();
        foreach (var ingredient in recipeConfig.Ingredients ?? [])
        {
            var item = _context.Factory.GetItem(ingredient);
            if (item != null)
                items.Add(item);
            else
                LogError($"Can't create price item. Recipe: {recipeConfig.Id}, price item: {ingredient.Id}");
        }
        items.Sort(CompareIngredients);
        return items;
    }

    /// <summary>Gear comes first. Of two currencies, the one with the higher sort order comes first.</summary>
    static int CompareIngredients(ItemBase x, ItemBase y)
    {
        if (IsGear(x) != IsGear(y))
            return IsGear(x) ? -1 : 1;
        if (x is PlayerCurrency xCurrency && y is PlayerCurrency yCurrency)
            return yCurrency.IngredientSortOrder.CompareTo(xCurrency.IngredientSortOrder);
        return x.CompareTo(y);

        static bool IsGear(ItemBase item) => item.ItemType is ItemType.ITEM or ItemType.BASE_ITEM;
    }
}
