namespace Korvo.LocalServer;

/// <summary>Chains: crafts that first make the ingredients which the player lacks, all in one slot.</summary>
static class ChainRequests
{
    [Request(RemoteEventName.craft_helper_start, RepliesWithChanges = true)]
    static CraftHelperStartCallbackModel Start(Turn turn, CraftHelperStartModel request)
    {
        var recipe = turn.Recipe(request.CraftId, RecipeTypes.ItemRecipe);
        turn.Require(turn.Account.Info.IsPremiumSuper && turn.HasMastered(recipe.TemplateId), "error_chain_locked");
        var chain = turn.Begin(recipe);
        var spent = new ChainPlanner(turn.For(recipe.Id), chain, turn.Chosen(request.ItemUIDs)).Plan(recipe);
        return new()
        {
            StartCraft = chain.Record,
            SpentItems = spent.Unsigned(),
            AddedItems = [],
        };
    }

    [Request(RemoteEventName.craft_helper_collect, RepliesWithChanges = true)]
    static CraftHelperCollectCallbackModel Collect(Turn turn, TakeCraftRequestDto request) =>
        Harvest.Whole(turn, turn.Account.Craft(request.Uid), request.Unlimited).AsChain();

    /// <summary>The whole way is paid, but the chain still asks at its stop.</summary>
    [Request(RemoteEventName.craft_helper_speed_up, RepliesWithChanges = true)]
    static RemoteModel SpeedUp(Turn turn, TakeCraftRequestDto request)
    {
        var chain = turn.Account.Craft(request.Uid);
        var spent = CraftRequests.Hurry(turn, chain);
        return turn.IsDone(chain)
            ? Harvest.Whole(turn, chain, request.Unlimited, spent).AsChain()
            : new CraftHelperSpeedUpCallbackModel
            {
                Uid = request.Uid,
                Craft = chain.Record,
                Spend = spent.Unsigned(),
            };
    }

    [Request(RemoteEventName.craft_helper_intermediate_collect, RepliesWithChanges = true)]
    static CraftHelperIntermediateCollectCallbackModel TakeAtStop(Turn turn, CraftHelperIntermediateModel request) =>
        Harvest.AtStop(turn, turn.Account.Craft(request.Uid), request.Unlimited).AsStop();

    /// <summary>
    /// A chain that was hurried to its end is taken at once, if there is room; otherwise it waits in its slot.
    /// </summary>
    [Request(RemoteEventName.craft_helper_intermediate_continue, RepliesWithChanges = true)]
    static RemoteModel Continue(Turn turn, CraftHelperIntermediateModel request)
    {
        var chain = turn.Account.Craft(request.Uid);
        turn.Require(turn.IsAtStop(chain), "error_chain_not_at_stop");
        var record = chain.Record;
        record.Progress = record.IntermediateProgressNeed;
        record.ProgressTime = turn.UnixNow;
        record.IntermediateProgressNeed = record.TotalProgressNeed;
        turn.Work(chain, chain.WorkAhead);
        return
            turn.IsDone(chain) && turn.RecipeOf(chain) is { } recipe && !Harvest.IsFull(turn.Account, recipe.Result[0])
            ? Harvest.Whole(turn, chain, isUnlimited: false).AsChain()
            : new CraftIntermediateContinueResultModel { ContinuedCraft = record };
    }
}
