namespace Korvo.LocalServer;

/// <summary>Chains of crafts in one slot: the first crafts make the missing ingredients for the last craft.</summary>
static class ChainRequests
{
    [Request(RemoteEventName.craft_helper_start, RepliesWithChanges = true)]
    static CraftHelperStartCallbackModel StartChain(Turn turn, CraftHelperStartModel request)
    {
        var recipe = turn.GetUsableRecipe(request.CraftId, RecipeTypes.ItemRecipe);
        bool isUnlocked = turn.Account.Info.IsPremiumSuper && turn.HasMasteredRecipe(recipe.TemplateId);
        turn.Require(isUnlocked, "error_chain_locked");

        var chain = turn.StartCraft(recipe);
        turn.SetPurpose(recipe.Id);
        var plan = new PaidChainPlan(turn, chain, turn.GetChosenItemIds(request.ItemUIDs));
        var spent = plan.PlanAndPay(recipe);
        return new()
        {
            StartCraft = chain.Record,
            SpentItems = spent.WithPositiveCounts(),
            AddedItems = [],
        };
    }

    [Request(RemoteEventName.craft_helper_collect, RepliesWithChanges = true)]
    static CraftHelperCollectCallbackModel CollectChain(Turn turn, TakeCraftRequestDto request) =>
        CraftResult
            .Collect(turn, turn.Account.GetCraft(request.Uid), paysForOverflow: request.Unlimited)
            .ToChainReply();

    /// <summary>Finishes a chain for its full price. It still stops where the player has to decide.</summary>
    [Request(RemoteEventName.craft_helper_speed_up, RepliesWithChanges = true)]
    static RemoteModel SpeedUpChain(Turn turn, TakeCraftRequestDto request)
    {
        var chain = turn.Account.GetCraft(request.Uid);
        var spent = CraftRequests.PayAndFinish(turn, chain);
        return turn.IsCraftDone(chain)
            ? CraftResult.Collect(turn, chain, paysForOverflow: request.Unlimited, spent).ToChainReply()
            : new CraftHelperSpeedUpCallbackModel
            {
                Uid = request.Uid,
                Craft = chain.Record,
                Spend = spent.WithPositiveCounts(),
            };
    }

    [Request(RemoteEventName.craft_helper_intermediate_collect, RepliesWithChanges = true)]
    static CraftHelperIntermediateCollectCallbackModel CollectAtIntermediateStop(
        Turn turn,
        CraftHelperIntermediateModel request
    ) =>
        CraftResult
            .CollectAtIntermediateStop(turn, turn.Account.GetCraft(request.Uid), paysForOverflow: request.Unlimited)
            .ToIntermediateReply();

    /// <summary>
    /// Continues a chain after its stop. If it was already sped up to its end, the result is collected, as long as the
    /// storage has room. Otherwise it waits in its slot.
    /// </summary>
    [Request(RemoteEventName.craft_helper_intermediate_continue, RepliesWithChanges = true)]
    static RemoteModel ContinueChain(Turn turn, CraftHelperIntermediateModel request)
    {
        var chain = turn.Account.GetCraft(request.Uid);
        turn.Require(turn.IsAtIntermediateStop(chain), "error_chain_not_at_stop");

        // Continues from here, without a stop.
        var record = chain.Record;
        record.Progress = record.IntermediateProgressNeed;
        record.ProgressTime = turn.UnixNow;
        record.IntermediateProgressNeed = record.TotalProgressNeed;
        float prepaidWork = chain.WorkAhead;
        turn.AddProgress(chain, prepaidWork);

        var recipe = turn.FindRecipe(chain);
        bool canCollect = turn.IsCraftDone(chain) && recipe != null && turn.Account.HasRoomFor(recipe.Result[0]);
        return canCollect
            ? CraftResult.Collect(turn, chain, paysForOverflow: false).ToChainReply()
            : new CraftIntermediateContinueResultModel { ContinuedCraft = record };
    }
}
