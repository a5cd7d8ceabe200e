namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;

/// <summary>Plans a chain of crafts, and takes the ingredients for it.</summary>
/// <param name="chosenIds">The ids of customized items that may be used up. Other items need no permission.</param>
sealed class PaidChainPlan(Turn turn, RunningCraft chain, HashSet<string> chosenIds) : ChainPlan(turn.Config)
{
    readonly List<InventoryItemDto> _spent = [];

    /// <summary>
    /// Plans the steps of a chain, and takes the ingredients for all of them. If a step makes gear for the last craft,
    /// the chain stops before that craft, so that the player can keep the gear instead.
    /// </summary>
    /// <returns>The items that were paid, with negative counts.</returns>
    public List<InventoryItemDto> PlanAndPay(CraftRecipeDto recipe)
    {
        var record = chain.Record;
        var ingredients = PlanCraft(recipe);
        chain.Steps = Steps;
        chain.Surplus = Surplus;
        record.Type = CraftType.COMPLEX;
        record.TotalProgressNeed = TotalStepWork + recipe.ProgressNeed;
        record.IntermediateProgressNeed = record.TotalProgressNeed;

        // Only merges need more than one piece of gear, and a chain contains no merges.
        var madeGear = ingredients.Find(part => part is { IsMade: true, Amount.Type: ItemType.ITEM }).Amount;
        if (madeGear != null)
        {
            RollRarity(madeGear); // already now, because the client gets it in the record
            record.IntermediateProgressNeed = TotalStepWork;
            record.IntermediateCraftReward = [madeGear];
            chain.LastIngredients = ingredients.ConvertAll(part => part.Amount);
        }
        turn.UpdateProgress(chain);
        return _spent;
    }

    /// <summary>Gives the gear the same two chances to become rarer as a single craft.</summary>
    void RollRarity(ShortItemDto gear)
    {
        var source = FindRecipeFor(gear);
        double recipeChance = turn.Content.Tables.RecipeSkills.GetValueOrDefault(source.Id)?.RarityChance ?? 0;
        gear.Id = turn.RollHigherRarity(gear.Id, recipeChance);

        double modifierChance = turn.Account.CurrentModifiers.Modify(
            ModifierTargetType.craft_rarity_upgrade,
            source.HouseType,
            0
        );
        if (turn.Config.FindNextRarity(gear.Id) is { } rarer && turn.RollChance(modifierChance))
            gear.Id = rarer.ID;
    }

    protected override IEnumerable<CraftRecipeDto> KnownRecipes =>
        turn.Account.Houses.Join(
            turn.Account.GetKnownRecipes(),
            house => turn.Config.GetHouseConfig(house.ID)?.Type,
            recipe => recipe.HouseType,
            (_, recipe) => recipe
        );

    protected override bool CanUse(CraftRecipeDto recipe) => turn.CanUseRecipe(recipe);

    protected override long CountAvailable(ShortItemDto ingredient) => turn.CountAvailable(ingredient, chosenIds);

    protected override IEnumerable<ShortItemDto> TakeItems(ShortItemDto ingredient)
    {
        var changes = turn.Pay([ingredient], chosenIds);
        _spent.AddRange(changes);
        return changes.Select(change => change.Types.Of(change.TemplateId, -change.Count)); // their counts are negative
    }

    protected override void ReportMissing(ShortItemDto ingredient, CraftRecipeDto source) =>
        throw new Refusal(
            IsTooLong ? Refusal.TooMuch
            : source != null ? "error_recipe_ring"
            : ingredient.Type == ItemType.COIN ? ServerError.ERROR_NO_MONEY
            : "error_not_enough_items"
        );
}
