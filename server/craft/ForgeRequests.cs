namespace Korvo.LocalServer;

using Korvo.MiniGame;

/// <summary>
/// The minigame in which the player forges an item himself. He can choose from all recipes that he knows and the forge
/// supports. The client reports the quality of the result, so an offer is valid only once, and only for the results
/// that it contains.
/// </summary>
static class ForgeRequests
{
    [View(RemoteEventName.minigame)]
    static MinigameStartModel GetForgeOffers(Turn turn) =>
        new()
        {
            Minigames =
            [
                .. GetForgeableRecipes(turn)
                    .Select(recipe => new MinigameModel
                    {
                        Uuid = GetOfferId(turn.Account, recipe),
                        TemplateId = recipe.TemplateId,
                        BaseQuality = Json.Copy(recipe.Result[0]),
                        Items = GetPossibleResults(turn, recipe),
                    }),
            ],
        };

    /// <summary>
    /// Ends the work on an item. Without a result, the player has given up, and loses nothing. The result is granted
    /// even if the storage is full.
    /// </summary>
    [Request(RemoteEventName.minigame)]
    static RemoteModel? FinishForging(Turn turn, MiniGameResultModel request)
    {
        turn.Refresh(RemoteEventName.minigame);
        var recipe =
            GetForgeableRecipes(turn).FirstOrDefault(recipe => GetOfferId(turn.Account, recipe) == request.Uuid)
            ?? throw new Refusal("error_forge_offer_gone");
        var progress = turn.Account.Smith;
        long took = turn.UnixNow - progress.FreeSince;
        progress.Pieces++;
        progress.FreeSince = turn.UnixNow;
        if (request.Result == null)
            return null;

        var result =
            GetPossibleResults(turn, recipe).Find(item => item.Id == request.Result)
            ?? throw new Refusal("error_forge_result");
        turn.Require(turn.CanUseRecipe(recipe), "error_requirements");
        // A negative duration is accepted, because it only means that the clock was set back a little.
        turn.Require(took < 0 || took >= GetMinForgingSeconds(recipe), "error_forge_too_quick");
        turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients, turn.GetChosenItemIds(request.ItemUIDs));
        var reward = turn.GrantBeyondLimits(result);
        turn.RecordCraft(recipe, reward);
        return new MinigameCollectResultModel { Reward = reward };
    }

    /// <summary>
    /// The minimum time for an item. Even the fastest player needs longer, because heating and cooling take time, and
    /// he must carry every ingredient.
    /// </summary>
    public static long GetMinForgingSeconds(CraftRecipeDto recipe) => 11 + recipe.Ingredients.Sum(part => part.Value);

    static IEnumerable<CraftRecipeDto> GetForgeableRecipes(Turn turn) =>
        turn.Account.GetKnownRecipes().Where(recipe => turn.Content.Tables.ForgedRecipes.Contains(recipe.TemplateId));

    public static string GetOfferId(Account account, CraftRecipeDto recipe) =>
        $"forge-{recipe.TemplateId}-{account.Smith.Pieces}";

    /// <summary>The possible results: the item in its normal rarity, and in better ones up to a limit.</summary>
    static List<ShortItemDto> GetPossibleResults(Turn turn, CraftRecipeDto recipe)
    {
        turn.Config.TryGetArtifactConfig(recipe.Result[0].Id, out var lowest);
        var best = turn.Content.Tables.ForgedRarities[lowest.BID];
        return
        [
            .. turn
                .Config.ItemArtifacts.Where(item =>
                    item.BID == lowest.BID && item.Rarity >= lowest.Rarity && (item.Rarity <= best || item == lowest)
                )
                .Select(item => recipe.Result[0].Type.Of(item.ID)),
        ];
    }
}
