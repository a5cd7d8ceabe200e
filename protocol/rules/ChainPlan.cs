namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// The way through a chain: each recipe takes what the player has of its ingredients, and for the rest whatever the
/// recipe takes that makes it. The server pays on this way, and the client looks beforehand where it would end.
/// </summary>
public abstract class ChainPlan(DynamicConfig config)
{
    const int MostSteps = 1000;

    /// <summary>The recipes that wait for the one which is being made.</summary>
    readonly HashSet<string> _path = [];

    /// <summary>The recipes that are made on the way, one for each run.</summary>
    protected List<string> Steps { get; } = [];
    protected int WorkOfSteps => Steps.Sum(step => config.CraftRecipesMap[step].ProgressNeed);

    /// <summary>What they make beyond what is needed.</summary>
    protected List<ShortItemDto> Surplus { get; } = [];

    protected DynamicConfig Config => config;
    protected bool IsTooLong => Steps.Count >= MostSteps;

    /// <summary>Building after building.</summary>
    protected abstract IEnumerable<CraftRecipeDto> KnownRecipes { get; }

    /// <summary>Whether all that the recipe asks for is met now.</summary>
    protected abstract bool CanUse(CraftRecipeDto recipe);

    /// <summary>How much there still is that would do.</summary>
    protected abstract long Stock(ShortItemDto part);

    /// <returns>What exactly goes.</returns>
    protected abstract IEnumerable<ShortItemDto> Take(ShortItemDto part);

    /// <summary>Called for what is not there and cannot be made either.</summary>
    /// <param name="source">What would make it, if that did not have to wait for itself; else null.</param>
    protected abstract void Lack(ShortItemDto part, CraftRecipeDto source);

    /// <returns>What goes into the recipe itself.</returns>
    protected List<(ShortItemDto Amount, bool IsMade)> Supply(CraftRecipeDto recipe)
    {
        _path.Add(recipe.TemplateId);
        var used = new List<(ShortItemDto, bool)>();
        foreach (var part in recipe.Ingredients)
            for (long need = part.Value; need > 0; )
                if (Surplus.Find(made => Fits(made, part)) is { } made)
                {
                    long count = Math.Min(need, made.Value);
                    used.Add((made.WithValue(count), true));
                    need -= count;
                    made.Value -= count;
                    if (made.Value == 0)
                        Surplus.Remove(made);
                }
                else if (Math.Min(need, Stock(part)) is > 0 and var owned)
                {
                    used.AddRange(Take(part.WithValue(owned)).Select(taken => (taken, false)));
                    need -= owned;
                }
                else if (SourceOf(part) is { } source && !_path.Contains(source.TemplateId) && !IsTooLong)
                {
                    Supply(source);
                    Steps.Add(source.Id);
                    Surplus.AddRange(source.Result.Select(result => result.WithValue(result.Value)));
                }
                else
                {
                    Lack(part.WithValue(need), SourceOf(part));
                    break;
                }
        _path.Remove(recipe.TemplateId);
        return used;
    }

    /// <summary>
    /// The recipe that makes it. The first building that makes such things decides: if its recipe will not do, no other
    /// one is looked for. Of several there, it is the one that makes the most or, for gear and catalysts, the last.
    /// </summary>
    protected virtual CraftRecipeDto SourceOf(ShortItemDto part)
    {
        string kind = KindOf(part).Id;
        var found = KnownRecipes
            .Where(recipe =>
                recipe.RecipeType == RecipeTypes.ItemRecipe && KindOf(recipe.Result[0]).Id == kind && CanUse(recipe)
            )
            .GroupBy(recipe => recipe.HouseType)
            .FirstOrDefault()
            ?.OrderBy(recipe =>
                recipe.Result[0] is { Type: ItemType.ITEM or ItemType.CATALYST } ? 0 : recipe.Result[0].Value
            )
            .Last();
        return found is { IsKeptOutOfChains: false } && Fits(found.Result[0], part) ? found : null;
    }

    bool Fits(ShortItemDto made, ShortItemDto part) =>
        KindOf(made) is var its && KindOf(part) is var wanted && its.Id == wanted.Id && its.Rarity >= wanted.Rarity;

    /// <summary>Gear and catalysts are of one kind in all their rarities.</summary>
    (string Id, Rarity Rarity) KindOf(ShortItemDto thing) =>
        thing.Type switch
        {
            ItemType.BASE_ITEM => (thing.Id, (thing as ShortItemDtoWithRarity)?.MinimalRarity ?? Rarity.None),
            ItemType.ITEM when config.TryGetArtifactConfig(thing.Id, out var gear) => (gear.BID, gear.Rarity),
            ItemType.CATALYST when config.TryGetCatalystItemTemplate(thing.Id, out var its) => (its.BaseId, its.Rarity),
            _ => (thing.Id, Rarity.None),
        };
}
