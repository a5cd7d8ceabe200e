namespace Korvo.LocalServer;

/// <summary>Starts, speeds up and collects crafts, and sends the player's crafts and recipes.</summary>
static class CraftRequests
{
    [View(RemoteEventName.player_state_craft_slots)]
    static List<CraftDto> GetCrafts(Turn turn) => [.. turn.Account.Crafts];

    [View(RemoteEventName.craft_recipe_list)]
    static PlayerCraftRecipeViewContainer GetRecipes(Turn turn) =>
        new() { CraftRecipeIds = [.. turn.Account.Recipes.Select(r => r.Id)] };

    [View(RemoteEventName.craft_statistic_list)]
    static PlayerCraftRecipeStatisticViewContainer GetCraftCounts(Turn turn) =>
        new() { CraftRecipeStatistic = turn.Account.RecipeUse };

    /// <summary>Starts a craft in the building of its recipe. The building in the request is ignored.</summary>
    [Request(RemoteEventName.craft_start, RepliesWithChanges = true)]
    static CraftStartResultModel StartCraft(Turn turn, CraftRequestDto request)
    {
        var recipe = turn.GetUsableRecipe(request.CraftId, RecipeTypes.ItemRecipe);
        var craft = turn.StartCraft(recipe);
        var spent = turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients, turn.GetChosenItemIds(request.ItemUIDs));
        return new()
        {
            StartCraft = craft.Record,
            SpentItems = spent.WithPositiveCounts(),
            AddedItems = [],
        };
    }

    [Request(RemoteEventName.craft_collect, RepliesWithChanges = true)]
    static CraftCollectResultModel CollectCraft(Turn turn, TakeCraftRequestDto request) =>
        CraftResult
            .Collect(turn, turn.Account.GetCraft(request.Uid), paysForOverflow: request.Unlimited)
            .ToCraftReply();

    [Request(RemoteEventName.craft_speed_up, RepliesWithChanges = true)]
    static CraftCollectResultModel SpeedUpCraft(Turn turn, TakeCraftRequestDto request)
    {
        var craft = turn.Account.GetCraft(request.Uid);
        var spent = PayAndFinish(turn, craft);
        return CraftResult.Collect(turn, craft, paysForOverflow: request.Unlimited, spent).ToCraftReply();
    }

    /// <summary>Speeds up a craft. If it is already finished, it is collected and no time stones are used.</summary>
    [Request(RemoteEventName.craft_time_stone_apply, RepliesWithChanges = true)]
    static RemoteModel ApplyTimeStones(Turn turn, CraftBoosterApplyDto request)
    {
        var craft = turn.Account.GetCraft(request.CraftId);
        turn.Require(!turn.IsAtIntermediateStop(craft), "error_chain_waits");
        turn.Require(
            turn.Config.TryGetCraftBooster(request.TimeStoneTemplateId, out var stone),
            "error_item_not_found"
        );
        turn.Require(request.Amount > 0);
        if (turn.IsCraftDone(craft))
            return CraftResult.Collect(turn, craft, paysForOverflow: request.Unlimited).ToReply();

        var spent = turn.Pay(ItemType.CRAFT_BOOSTER.Of(stone.Id, request.Amount));
        turn.AddProgress(craft, stone.ProgressIncrement * request.Amount);
        return turn.IsCraftDone(craft)
            ? CraftResult.Collect(turn, craft, paysForOverflow: request.Unlimited, spent).ToReply()
            : new TimeStoneApplyCallback { Craft = craft.Record, Spend = spent.WithPositiveCounts() };
    }

    [Request(RemoteEventName.craft_favorite_mode)]
    static void SetFavourite(Turn turn, AddToFavouriteRequest request)
    {
        turn.Require(request.Mode is 0 or 1);
        bool isFavourite = request.Mode == 1;
        turn.Require(turn.Config.RecipesNameCache.ContainsKey(request.craftId ?? ""), "error_recipe_unknown");

        var favourites = turn.Account.Profile.craftFavorite ??= [];
        favourites.Remove(request.craftId); // also before it is added, so that the list never contains it twice
        if (isFavourite)
            favourites.Add(request.craftId);
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Ends the free speed-ups for beginners, as soon as the player has crafted enough items.</summary>
    [EventHandler]
    static void EndFreeSpeedUps(Turn turn, ItemCrafted crafted)
    {
        // Speeding up is free until the player meets these requirements, so an empty list ends it.
        var limits = turn.Account.Limits;
        bool hasEnded = limits.TutorFinishMission.Count == 0;
        if (hasEnded || turn.Account.RecipeUse.Values.Sum() < turn.Content.Tables.CraftsHurriedForFree)
            return;

        limits.TutorFinishMission = [];
        turn.Refresh(RemoteEventName.player_limit);
    }

    /// <summary>Sends the recipes again, because only then does the client check which recipes are open.</summary>
    [EventHandler]
    static void RefreshRecipes(Turn turn, HouseUpgraded upgraded) =>
        turn.Refresh(RemoteEventName.craft_recipe_list, RemoteEventName.craft_statistic_list);

    [Command("addtotalrecipes")]
    static void UnlockAllRecipes(Turn turn, string[] arguments) =>
        turn.Grant(
            from recipe in turn.Config.CraftRecipes
            where recipe.RecipeType == RecipeTypes.ItemRecipe && recipe.Id == recipe.TemplateId
            select ItemType.RECIPE.Of(recipe.Id)
        );

    /// <summary>"!adm speedup" finishes all crafts. A chain still stops where the player has to decide.</summary>
    [Command("speedup")]
    static void FinishAllCrafts(Turn turn, string[] arguments)
    {
        turn.Account.RunningCrafts.ForEach(craft => turn.AddProgress(craft, craft.Record.TotalProgressNeed));
        turn.Refresh(RemoteEventName.player_state_craft_slots);
    }

    /// <summary>Takes the price for the remaining work, and finishes the craft.</summary>
    public static List<InventoryItemDto> PayAndFinish(Turn turn, RunningCraft craft)
    {
        turn.Require(!turn.IsAtIntermediateStop(craft), "error_chain_waits");
        var spent = turn.SetPurpose(craft.Record.CraftId).Pay(turn.GetFinishPrice(craft));
        // More work than is left. This also finishes the rest of a chain after its stop, and the excess has no effect.
        turn.AddProgress(craft, craft.Record.TotalProgressNeed);
        return spent;
    }
}
