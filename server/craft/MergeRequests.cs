namespace Korvo.LocalServer;

using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Starts merges. They are sped up and collected like any other craft.</summary>
static class MergeRequests
{
    /// <summary>
    /// Starts a merge. The catalyst is taken first, because a merge of catalysts could otherwise use it as an
    /// ingredient. If the merge cannot fail, the player keeps the catalyst.
    /// </summary>
    [Request(RemoteEventName.merge_start, RepliesWithChanges = true)]
    static CraftStartResultModel StartMerge(Turn turn, CraftRequestDto request)
    {
        var recipe = turn.GetUsableRecipe(request.CraftId, RecipeTypes.Merge);
        var craft = turn.StartCraft(recipe);
        var chosenIds = turn.GetChosenItemIds(request.ItemUIDs);

        bool canFail = GetChance(boost: 0) < MergeRules.MaxChance;
        bool usesCatalyst = canFail && !string.IsNullOrEmpty(request.CatalystId);
        var catalyst = usesCatalyst ? turn.SpendItem(request.CatalystId) : null;
        craft.Record.CatalystItem = catalyst?.TemplateId;
        craft.MergeChance = GetChance(catalyst == null ? 0 : GetCatalystBoost(turn, recipe, catalyst));

        var spent = turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients, chosenIds);
        if (catalyst != null)
            spent.Add(catalyst);
        return new()
        {
            StartCraft = craft.Record,
            SpentItems = spent.WithPositiveCounts(),
            AddedItems = [],
        };

        int GetChance(float boost) =>
            MergeRules.GetChance(turn.Account.CurrentModifiers, recipe, resultLevel: recipe.Level, boost);
    }

    static float GetCatalystBoost(Turn turn, CraftRecipeDto recipe, InventoryItemDto piece)
    {
        turn.Require(turn.Config.TryGetCatalystItemTemplate(piece.TemplateId, out var catalyst), "error_no_catalyst");
        float levelFactor = MergeRules.GetLevelFactor(turn.Config.GeneralParams, recipe.Level, catalyst.Level);
        return MergeRules.GetCatalystBoost(recipe, levelFactor, catalyst.BaseEffectiveChance);
    }
}
