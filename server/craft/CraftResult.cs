namespace Korvo.LocalServer;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// What the player gets for a craft, for the reply. It is created by collecting the craft, which frees the slot, grants
/// the result, and gives experience.
/// </summary>
sealed class CraftResult
{
    readonly Turn _turn;
    readonly RunningCraft _craft;
    readonly List<InventoryItemDto> _spent;

    /// <summary>All that the player gets: the main result, and what is left of the steps of a chain.</summary>
    readonly List<InventoryItemDto> _reward = [];

    /// <summary>
    /// The result of the craft itself or, for a chain, of its last craft. It is always granted first. If the tables no
    /// longer contain the recipe, the first item that is left of the steps.
    /// </summary>
    InventoryItemDto? MainResult => _reward.FirstOrDefault();

    /// <summary>How often each recipe was crafted. A chain can contain several recipes.</summary>
    readonly Dictionary<string, int> _craftCounts = [];
    readonly HashSet<string> _houses = [];

    /// <summary>
    /// Whether a modifier of the player has doubled the result. Doubling by the recipe's own chance is not included:
    /// the client shows it differently, and notices it when it compares the result with the recipe.
    /// </summary>
    bool _isDoubled;

    /// <summary>Whether a modifier of the player has made the result rarer.</summary>
    bool _isRaised;

    /// <summary>Whether the player gets an offer to exchange the result for something better.</summary>
    bool _isOffered;

    CraftResult(Turn turn, RunningCraft craft, List<InventoryItemDto> spent)
    {
        _turn = turn;
        _craft = craft;
        _spent = [.. spent]; // RequireRoomOrPay adds to it.
    }

    /// <summary>Collects a finished craft.</summary>
    /// <param name="paysForOverflow">
    /// Whether the player agrees to pay if the storage is full, instead of getting an error.
    /// </param>
    /// <param name="spent">What the player has paid to finish the craft now.</param>
    public static CraftResult Collect(
        Turn turn,
        RunningCraft craft,
        bool paysForOverflow,
        params List<InventoryItemDto> spent
    )
    {
        turn.Require(
            turn.IsCraftDone(craft),
            turn.IsAtIntermediateStop(craft) ? "error_chain_waits" : "error_craft_not_ready"
        );
        turn.Account.RunningCrafts.Remove(craft);

        var result = new CraftResult(turn, craft, spent);
        var recipe = turn.FindRecipe(craft);
        // If the tables no longer contain the recipe, only the earlier steps of a chain have a result.
        if (recipe != null)
            result.CollectMainResult(recipe, paysForOverflow);
        result.CollectEarlierSteps();
        return result;
    }

    /// <summary>
    /// Ends a chain at its stop. The player gets the ingredients for its last craft: the gear that the chain has made,
    /// and everything else.
    /// </summary>
    public static CraftResult CollectAtIntermediateStop(Turn turn, RunningCraft chain, bool paysForOverflow)
    {
        turn.Require(turn.IsAtIntermediateStop(chain), "error_chain_not_at_stop");
        turn.Account.RunningCrafts.Remove(chain);

        var result = new CraftResult(turn, chain, spent: []);
        // Only the gear needs room. Everything else is granted beyond the limits, as for a finished craft.
        var madeGear = chain.Record.IntermediateCraftReward.Single();
        result.RequireRoomOrPay(madeGear, paysForOverflow);
        result.Grant(chain.LastIngredients);
        result.CollectEarlierSteps();
        return result;
    }

    public CraftCollectResultModel ToCraftReply()
    {
        var record = _craft.Record;
        var building = CreateBuildingView(record.HouseType);
        return new()
        {
            Uid = record.Uid,
            HouseType = record.HouseType,
            CatalystTemplateId = record.CatalystItem,
            IsOffered = _isOffered,
            Reward = _reward,
            CraftItemDto = MainResult,
            Spend = _spent.WithPositiveCounts(),
            IsDoubleCraft = _isDoubled,
            IsUpgradeRarity = _isRaised,
            BuildingMaster = building.BuildingMaster,
            BuildingEfficiency = building.BuildingEfficiency,
        };
    }

    public CraftHelperCollectCallbackModel ToChainReply() =>
        new()
        {
            Uid = _craft.Record.Uid,
            CraftBuildingsDto = [.. _houses.Select(CreateBuildingView)],
            RecipesProgress = _craftCounts,
            DoubledResourcesIds = [], // The client does not read it.
            IsOffered = _isOffered,
            Reward = _reward,
            CraftItemDto = MainResult,
            Spend = _spent.WithPositiveCounts(),
            IsDoubleCraft = _isDoubled,
            IsUpgradeRarity = _isRaised,
        };

    public CraftHelperIntermediateCollectCallbackModel ToIntermediateReply() =>
        new()
        {
            Uid = _craft.Record.Uid,
            CraftBuildingsDto = [.. _houses.Select(CreateBuildingView)],
            RecipesProgress = _craftCounts,
            Reward = _reward,
            Spend = _spent.WithPositiveCounts(),
        };

    public RemoteModel ToReply() => _craft.Record.Type == CraftType.COMPLEX ? ToChainReply() : ToCraftReply();

    void CollectMainResult(CraftRecipeDto recipe, bool paysForOverflow)
    {
        RequireRoomOrPay(recipe.Result[0], paysForOverflow); // every recipe has one result
        var results = Grant(RollResult(recipe));
        _isOffered = _turn.TryOfferBetterItem(recipe, results); // also after a failed merge
        RecordStep(recipe, results);
    }

    void RequireRoomOrPay(ShortItemDto result, bool paysForOverflow)
    {
        if (_turn.Account.HasRoomFor(result))
            return;
        _turn.Require(paysForOverflow, "error_inventory_full");
        _spent.AddRange(_turn.Pay(_turn.Config.GeneralParams.CraftUnlimitedCollectPrice));
    }

    /// <summary>Rolls the result of a craft. A failed merge returns one of its ingredients.</summary>
    List<ShortItemDto> RollResult(CraftRecipeDto recipe)
    {
        var results = recipe.Result.Multiply(1); // a copy, which is changed below
        // The tutorial never changes the result, because its buyer asks for exactly this item.
        if (_turn.Account.IsInGuidedTutorial())
            return results;

        bool isMerge = recipe.RecipeType == RecipeTypes.Merge;
        if (isMerge && !_turn.RollChance(_craft.MergeChance))
        {
            var ingredient = recipe.Ingredients[0];
            return [ingredient.Type.Of(ingredient.Id)];
        }

        var main = results[0];
        if (!isMerge)
        {
            var skill = GetSkill(recipe);
            main.Id = _turn.RollHigherRarity(main.Id, skill.RarityChance);
            if (_turn.RollChance(skill.DoubleChance))
                main.Value *= 2;
            _isDoubled = RollModifierChance(ModifierTargetType.craft_double_chance, recipe);
            if (_isDoubled)
                main.Value *= 2;
        }

        var upgrade = isMerge ? ModifierTargetType.merge_rarity_upgrade : ModifierTargetType.craft_rarity_upgrade;
        if (_turn.Config.FindNextRarity(main.Id) is { } rarer && RollModifierChance(upgrade, recipe))
        {
            main.Id = rarer.ID;
            _isRaised = true;
        }
        return results;
    }

    List<InventoryItemDto> Grant(List<ShortItemDto> items)
    {
        var granted = _turn.GrantBeyondLimits(items);
        _reward.AddRange(granted);
        return granted;
    }

    /// <summary>
    /// Completes the steps before the last craft of a chain. These steps also count as crafts, and their results can be
    /// doubled. The player gets only what the chain has not used.
    /// </summary>
    void CollectEarlierSteps()
    {
        Grant(_craft.Surplus);
        foreach (string step in _craft.Steps)
        {
            if (!_turn.Config.CraftRecipesMap.TryGetValue(step, out var recipe))
                continue; // the tables no longer contain it

            int times = _turn.RollChance(GetSkill(recipe).DoubleChance) ? 2 : 1;
            if (RollModifierChance(ModifierTargetType.craft_double_chance, recipe))
                times *= 2;
            // Only what goes beyond the plan, often nothing: the planned results were used, or are part of the surplus.
            Grant(recipe.Result.Multiply(times - 1));
            RecordStep(recipe, recipe.Result.Multiply(times).ConvertAll(ToInventoryItem));
        }
    }

    static InventoryItemDto ToInventoryItem(ShortItemDto item) =>
        new()
        {
            TemplateId = item.Id,
            Types = item.Type,
            Count = item.Value,
        };

    RecipeSkill GetSkill(CraftRecipeDto recipe) =>
        _turn.Content.Tables.RecipeSkills.GetValueOrDefault(recipe.Id) ?? new();

    bool RollModifierChance(ModifierTargetType type, CraftRecipeDto recipe) =>
        _turn.RollChance(_turn.Account.CurrentModifiers.Modify(type, recipe.HouseType, 0));

    /// <summary>Records one craft, and counts it for the reply.</summary>
    void RecordStep(CraftRecipeDto recipe, List<InventoryItemDto> results)
    {
        if (recipe.HasMastery)
            _craftCounts[recipe.TemplateId] = _craftCounts.GetValueOrDefault(recipe.TemplateId) + 1;
        _houses.Add(recipe.HouseType);
        _turn.RecordCraft(recipe, results);
    }

    CraftBuildingClientView CreateBuildingView(string type) =>
        new()
        {
            BuildingMaster = _turn.Account.FindMaster(type),
            BuildingEfficiency = _turn.Account.FindHouse(type)?.CraftEffective ?? 0,
        };
}

/// <summary>The player has collected a craft or merge. Also published for each step of a chain.</summary>
public sealed record ItemCrafted(CraftRecipeDto Recipe, List<InventoryItemDto> Items) : DomainEvent
{
    /// <summary>Whether this was a merge that only returned one of its ingredients. All of them are equal.</summary>
    public bool HasFailed =>
        Recipe.RecipeType == RecipeTypes.Merge && Items.Exists(item => item.TemplateId == Recipe.Ingredients[0].Id);
}
