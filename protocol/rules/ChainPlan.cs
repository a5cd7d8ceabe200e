namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Plans a chain of crafts. Each recipe uses the ingredients that the player has, and the missing ones are crafted
/// first. The server pays while it plans, and the client finds out beforehand what is missing.
/// </summary>
public abstract class ChainPlan(DynamicConfig config)
{
    const int MaxSteps = 1000;

    /// <summary>The templates of the recipes that are waiting for an ingredient.</summary>
    readonly HashSet<string> _path = [];

    /// <summary>
    /// The ids of the player's recipes to craft before the requested one, with one entry for each craft.
    /// </summary>
    protected List<string> Steps { get; } = [];
    protected int TotalStepWork => Steps.Sum(step => config.CraftRecipesMap[step].ProgressNeed);

    /// <summary>What the <see cref="Steps"/> make beyond what is needed.</summary>
    protected List<ShortItemDto> Surplus { get; } = [];

    protected DynamicConfig Config => config;
    protected bool IsTooLong => Steps.Count >= MaxSteps;

    /// <summary>The player's recipes, building by building.</summary>
    protected abstract IEnumerable<CraftRecipeDto> KnownRecipes { get; }

    /// <summary>Whether the player meets the requirements of the recipe now.</summary>
    protected abstract bool CanUse(CraftRecipeDto recipe);

    /// <summary>How many items the player still has that can be used as this ingredient.</summary>
    protected abstract long CountAvailable(ShortItemDto ingredient);

    /// <summary>Uses up items, so that <see cref="CountAvailable"/> no longer counts them.</summary>
    /// <returns>The exact items that are used.</returns>
    protected abstract IEnumerable<ShortItemDto> TakeItems(ShortItemDto ingredient);

    /// <summary>
    /// Called for an ingredient that the player neither has nor can craft. The server refuses the chain, and the client
    /// goes on with the next ingredient, to show everything that is missing.
    /// </summary>
    /// <param name="source">The recipe, if it needs itself or the chain is too long; otherwise null.</param>
    protected abstract void ReportMissing(ShortItemDto ingredient, CraftRecipeDto source);

    /// <summary>
    /// Takes the ingredients of a recipe. For those that the player does not have, it first adds the crafts that make
    /// them to the <see cref="Steps"/>.
    /// </summary>
    /// <returns>The ingredients of the recipe itself, and whether the chain has made them.</returns>
    protected List<(ShortItemDto Amount, bool IsMade)> PlanCraft(CraftRecipeDto recipe)
    {
        _path.Add(recipe.TemplateId);
        var used = new List<(ShortItemDto Amount, bool IsMade)>();
        foreach (var part in recipe.Ingredients)
        {
            long need = part.Value;
            while (need > 0)
            {
                var made = Surplus.Find(item => CanReplace(item, part));
                if (made != null)
                {
                    long count = Math.Min(need, made.Value);
                    used.Add((made.WithValue(count), IsMade: true));
                    need -= count;
                    made.Value -= count;
                    if (made.Value == 0)
                        Surplus.Remove(made);
                    continue;
                }

                long owned = Math.Min(need, CountAvailable(part));
                if (owned > 0)
                {
                    used.AddRange(TakeItems(part.WithValue(owned)).Select(taken => (taken, IsMade: false)));
                    need -= owned;
                    continue;
                }

                var source = FindRecipeFor(part);
                if (source == null || _path.Contains(source.TemplateId) || IsTooLong)
                {
                    ReportMissing(part.WithValue(need), source);
                    break;
                }

                // The result becomes surplus, from which the next round takes it.
                PlanCraft(source);
                Steps.Add(source.Id);
                // Adds copies, because their values decrease when they are used.
                Surplus.AddRange(source.Result.Select(result => result.WithValue(result.Value)));
            }
        }
        _path.Remove(recipe.TemplateId);
        return used;
    }

    /// <summary>
    /// Returns the recipe that the crafting screen also selects for a missing item. Null if there is none, or if chains
    /// cannot use it. The client also excludes items that expeditions can bring.
    /// </summary>
    protected virtual CraftRecipeDto FindRecipeFor(ShortItemDto ingredient)
    {
        // Only the first building that can craft the item counts.
        string kind = GetKind(ingredient).Id;
        var recipesOfFirstBuilding = KnownRecipes
            .Where(recipe =>
                recipe.RecipeType == RecipeTypes.ItemRecipe && GetKind(recipe.Result[0]).Id == kind && CanUse(recipe)
            )
            .GroupBy(recipe => recipe.HouseType)
            .FirstOrDefault();

        // The recipe with the largest result. Those for gear and catalysts count as equal, so it is the last of them.
        var found = recipesOfFirstBuilding?.OrderBy(GetComparedAmount).Last();
        bool isUsable = found is { IsExcludedFromChains: false } && CanReplace(found.Result[0], ingredient);
        return isUsable ? found : null;

        static long GetComparedAmount(CraftRecipeDto recipe) =>
            recipe.Result[0] is { Type: ItemType.ITEM or ItemType.CATALYST } ? 0 : recipe.Result[0].Value;
    }

    bool CanReplace(ShortItemDto item, ShortItemDto ingredient)
    {
        var (id, rarity) = GetKind(item);
        var (wantedId, minRarity) = GetKind(ingredient);
        return id == wantedId && rarity >= minRarity;
    }

    /// <summary>The rarity, and the id that is the same for all rarities of gear or a catalyst.</summary>
    (string Id, Rarity Rarity) GetKind(ShortItemDto item) =>
        item.Type switch
        {
            ItemType.BASE_ITEM => (item.Id, (item as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None),
            ItemType.ITEM when config.TryGetArtifactConfig(item.Id, out var gear) => (gear.BID, gear.Rarity),
            ItemType.CATALYST when config.TryGetCatalystItemTemplate(item.Id, out var catalyst) => (
                catalyst.BaseId,
                catalyst.Rarity
            ),
            _ => (item.Id, Rarity.None),
        };
}
