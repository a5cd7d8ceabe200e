namespace Korvo.LocalServer;

/// <summary>Improves recipes and masters through crafting.</summary>
public static class Mastery
{
    extension(CraftRecipeDto recipe)
    {
        /// <summary>Whether the recipe improves when it is crafted. Merges do not.</summary>
        internal bool HasMastery => recipe.RecipeType == RecipeTypes.ItemRecipe;
    }

    /// <summary>Adds to the number of crafts of a recipe, and completes the mastery steps that are reached.</summary>
    public static void IncreaseCraftCount(this Turn turn, string templateId, int times)
    {
        int countBefore = turn.Account.GetCraftCount(templateId);
        int countAfter = countBefore + times;
        turn.Account.RecipeUse[templateId] = countAfter;

        var improvedRecipes = turn.Config.GetMasterySteps(templateId);
        foreach (var recipe in improvedRecipes)
        {
            int neededCrafts = recipe.UpgradeData.MaxProgress;
            bool isReachedNow = countBefore < neededCrafts && neededCrafts <= countAfter;
            if (isReachedNow)
                CompleteMasteryStep(turn, recipe, isLast: recipe == improvedRecipes[^1]);
        }
        turn.Refresh(RemoteEventName.craft_statistic_list);
    }

    /// <summary>Must be called after every craft. Gives experience to the recipe, master, workers and player.</summary>
    public static void RecordCraft(this Turn turn, CraftRecipeDto recipe, List<InventoryItemDto> results)
    {
        if (recipe.HasMastery)
            turn.IncreaseCraftCount(recipe.TemplateId, times: 1);
        turn.TrainMaster(recipe.HouseType, recipe.ExpPerCraft);
        turn.TrainWorkers(recipe.HouseType, recipe.ExpPerCraft);
        turn.Grant(ItemType.EXP.Of("exp", recipe.ExpPerCraft));
        turn.Publish(new ItemCrafted(recipe, results));
    }

    public static bool HasMasteredRecipe(this Turn turn, string templateId) =>
        turn
            .Config.GetMasterySteps(templateId)
            .TrueForAll(step => turn.Account.GetCraftCount(templateId) >= step.UpgradeData.MaxProgress);

    /// <summary>
    /// Gives a master experience. If his building is too low for the next level, his bar stays full, and he reaches
    /// that level with the first craft after the building's upgrade.
    /// </summary>
    public static void TrainMaster(this Turn turn, string buildingType, int experience)
    {
        var master = turn.Account.FindMaster(buildingType);
        var house = turn.Account.FindHouse(buildingType);
        if (master == null || house == null)
            return;

        int maxLevel = turn.Config.GetHouseConfig(house.ID).MasterMaxLevel;
        master.Exp += experience;
        while (turn.Config.GetBuildingMaster(buildingType, master.Level) is { } level && master.Exp >= level.LevelUpExp)
        {
            var next = turn.Config.GetBuildingMaster(buildingType, master.Level + 1);
            if (next == null || master.Level >= maxLevel)
            {
                master.Exp = level.LevelUpExp;
                break;
            }

            master.Exp -= level.LevelUpExp;
            master.Level = next.Level;
            master.CraftEffective = next.CraftEffective;
            turn.RecalculateEfficiency();

            // The master's new level may unlock recipes. The client checks this when it gets the statistics.
            turn.Refresh(RemoteEventName.craft_statistic_list);
            turn.PushReward(
                new MasterLevelUpRewardContainer
                {
                    MasterId = master.Id,
                    BuildingType = buildingType,
                    MasterLevel = master.Level,
                }
            );
        }
    }

    [GrantHandler(ItemType.RECIPE)]
    static void GrantRecipe(Turn turn, ShortItemDto reward)
    {
        if (!turn.Config.CraftRecipesMap.TryGetValue(reward.Id, out var recipe))
            throw new ArgumentException($"The tables have no recipe {reward.Id}.");
        AddOrReplaceRecipe(turn, recipe);
    }

    /// <param name="recipe">The version of the recipe after the step.</param>
    static void CompleteMasteryStep(Turn turn, CraftRecipeDto recipe, bool isLast)
    {
        var step = recipe.UpgradeData;
        string? previousId = turn.Account.Recipes.Find(known => known.TemplateId == recipe.TemplateId)?.Id;
        AddOrReplaceRecipe(turn, recipe);
        if (step.Type == RecipeUpgradeType.NewRecipe)
            turn.Grant(ItemType.RECIPE.Of(step.NewRecipeId));
        else if (step.Type == RecipeUpgradeType.SellCost)
            RaiseSellingPrice(turn, recipe);
        if (isLast)
            turn.Publish(new RecipeMastered(recipe.TemplateId));

        var gift = turn.GrantBeyondLimits(step.UpgradeReward);
        // If the reply to the player's request contains only changes, the client adds this reward to them. Otherwise it
        // gets its whole state, which already includes the reward.
        bool doesClientAddReward = turn.Transaction.ReplyingTurn == turn;
        turn.PushReward(
            new RecipeMasteringRewardContainer
            {
                CurrentCraftId = previousId,
                NewCraftId = recipe.Id,
                RecipeTemplateId = recipe.TemplateId,
                IsMaxMastering = isLast,
                Reward = doesClientAddReward ? gift : [],
            }
        );
    }

    /// <summary>Citizens pay more for the result of the recipe, in all rarities.</summary>
    static void RaiseSellingPrice(Turn turn, CraftRecipeDto recipe)
    {
        string resultId = recipe.Result[0].Id;
        bool isGear = turn.Config.TryGetArtifactConfig(resultId, out var gear);
        string baseId = isGear ? gear.BID : resultId;
        turn.Account.PriceMultipliers[baseId] = turn.Content.Tables.RecipeSkills[recipe.Id].PriceBonus;
        turn.Refresh(RemoteEventName.item_price_multipliers);
        turn.UpdateTradePrices();
    }

    static void AddOrReplaceRecipe(Turn turn, CraftRecipeDto recipe)
    {
        var knownRecipes = turn.Account.Recipes;
        int index = knownRecipes.FindIndex(known => known.TemplateId == recipe.TemplateId);
        if (index >= 0)
            knownRecipes[index] = Json.Copy(recipe);
        else
            knownRecipes.Add(Json.Copy(recipe));

        turn.Refresh(RemoteEventName.craft_recipe_list);
        bool isForgeable = turn.Content.Tables.ForgedRecipes.Contains(recipe.TemplateId);
        if (isForgeable)
            turn.Refresh(RemoteEventName.minigame); // the game at the forge
    }
}

/// <summary>The player has completed the last mastery step of a recipe.</summary>
public sealed record RecipeMastered(string Recipe) : DomainEvent;
