/*
 * Turns one craft into a chain by working backwards from its recipe. Plan asks Supply for the
 * ingredients of the last craft, and Supply and Make call each other until every missing part is
 * made or a refusal ends the request. On the way they fill the chain's Steps and Surplus and the
 * list of payments, from which Plan then sets the work and the possible stop.
 */
namespace Korvo.LocalServer;

/// <summary>
/// Pays for a chain: for each ingredient what the player has of it, and for the rest whatever the recipe takes that
/// makes it.
/// </summary>
/// <param name="chosen">The pieces that may go although they carry something.</param>
sealed class ChainPlanner(Turn turn, RunningCraft chain, HashSet<string> chosen)
{
    const int MostSteps = 1000;

    readonly HashSet<string> _path = [];
    readonly List<InventoryItemDto> _spent = [];

    /// <summary>
    /// A chain that makes gear for its last craft stops before it, so that the player can keep the piece instead.
    /// </summary>
    /// <returns>What was paid, as signed changes.</returns>
    public List<InventoryItemDto> Plan(CraftRecipeDto recipe)
    {
        var record = chain.Record;
        var used = Supply(recipe);
        // Only valid after Supply, which fills Steps. With steps of 30 and 20 and a last craft of
        // 60, the total is 110 and a stop would be at 50.
        int work = chain.Steps.Sum(step => turn.Config.CraftRecipesMap[step].ProgressNeed);
        record.Type = CraftType.COMPLEX;
        record.TotalProgressNeed = work + recipe.ProgressNeed;
        record.IntermediateProgressNeed = record.TotalProgressNeed;
        if (used.Find(part => part is { IsMade: true, Amount.Type: ItemType.ITEM }).Amount is { } gear)
        {
            // Changes the object that is also in the used list, so LastIngredients below gets the
            // rolled id too.
            gear.Id = turn.RollRarity(
                gear.Id,
                turn.Content.Rules.RecipeSkills.GetValueOrDefault(SourceOf(gear).Id)?.RarityChance ?? 0
            );
            record.IntermediateProgressNeed = work;
            record.IntermediateCraftReward = [gear.WithValue(gear.Value)];
            chain.LastIngredients = used.ConvertAll(part => part.Amount);
        }
        turn.Work(chain, 0);
        return _spent;
    }

    /// <returns>What goes into the recipe itself.</returns>
    List<(ShortItemDto Amount, bool IsMade)> Supply(CraftRecipeDto recipe)
    {
        turn.Require(_path.Add(recipe.TemplateId), "error_recipe_ring");
        var used = new List<(ShortItemDto, bool)>();
        // Make does not lower the need; the next pass takes its result from the surplus. For a
        // need of 5 with 2 in stock and a recipe that yields 2: pay 2, make 2, make 2, and 1 stays
        // in the surplus for later parts.
        foreach (var part in recipe.Ingredients)
            for (long need = part.Value; need > 0; )
                if (chain.Surplus.Find(made => Fits(made, part)) is { } made)
                {
                    long count = Math.Min(need, made.Value);
                    used.Add((made.WithValue(count), true));
                    need -= count;
                    made.Value -= count;
                    if (made.Value == 0)
                        chain.Surplus.Remove(made);
                }
                else if (Math.Min(need, turn.Stock(part, chosen)) is > 0 and var owned)
                {
                    var paid = turn.Pay([part.WithValue(owned)], chosen);
                    _spent.AddRange(paid);
                    // Payments are negative changes, so the sign is turned. The id is that of the
                    // item paid, which for a BASE_ITEM part is not the part's own.
                    used.AddRange(paid.Select(change => (change.Types.Of(change.TemplateId, -change.Count), false)));
                    need -= owned;
                }
                else
                    Make(part);
        // A recipe may occur again in another branch; only one that needs itself is a ring.
        _path.Remove(recipe.TemplateId);
        return used;
    }

    void Make(ShortItemDto part)
    {
        var source =
            SourceOf(part)
            ?? throw new Refusal(part.Type == ItemType.COIN ? ServerError.ERROR_NO_MONEY : "error_not_enough_items");
        turn.Require(chain.Steps.Count < MostSteps, Refusal.TooMuch);
        Supply(source);
        // Added after its own ingredients, so Steps is in the order of crafting.
        chain.Steps.Add(source.Id);
        chain.Surplus.AddRange(source.Result.Times(1));
    }

    /// <summary>
    /// Takes the largest yield, even if less is needed; null if nothing fits.
    /// </summary>
    CraftRecipeDto SourceOf(ShortItemDto part) =>
        turn
            .Account.KnownRecipes()
            .Where(recipe =>
                recipe is { RecipeType: RecipeTypes.ItemRecipe, IsKeptOutOfChains: false }
                && Fits(recipe.Result[0], part)
                && turn.CanUse(recipe)
            )
            .MaxBy(recipe => recipe.Result[0].Value);

    /// <summary>
    /// A BASE_ITEM part accepts any gear of that base from its minimal rarity up. Without a minimal
    /// rarity the comparison with null is false, so nothing fits.
    /// </summary>
    bool Fits(ShortItemDto made, ShortItemDto part) =>
        part.Type == ItemType.BASE_ITEM
            ? turn.Config.TryGetArtifactConfig(made.Id, out var gear)
                && gear.BID == part.Id
                && gear.Rarity >= (part as ShortItemDtoWithRarity)?.MinimalRarity
            : made.Id == part.Id;
}
