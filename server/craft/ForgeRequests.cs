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

        // The client does not report when the player starts to work, only when he ends.
        var progress = turn.Account.Forge;
        long secondsSinceLastPiece = turn.UnixNow - progress.LastPieceEnd;
        progress.LastPieceEnd = turn.UnixNow;
        progress.Pieces++; // the ids of all offers contain this number, so the old ones become invalid

        bool hasGivenUp = request.Result == null;
        if (hasGivenUp)
            return null;

        var result =
            GetPossibleResults(turn, recipe).Find(item => item.Id == request.Result)
            ?? throw new Refusal("error_forge_result");
        turn.Require(turn.CanUseRecipe(recipe), "error_requirements");
        // A negative duration is accepted, because it only means that the clock was set back a little.
        bool isPossible = secondsSinceLastPiece < 0 || secondsSinceLastPiece >= GetMinForgingSeconds(recipe);
        turn.Require(isPossible, "error_forge_too_quick");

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
        $"forge-{recipe.TemplateId}-{account.Forge.Pieces}";

    /// <summary>The possible results: the item in its normal rarity, and in better ones up to a limit.</summary>
    static List<ShortItemDto> GetPossibleResults(Turn turn, CraftRecipeDto recipe)
    {
        var normal = turn.Config.ArtifactsMap[recipe.Result[0].Id];
        var maxRarity = turn.Content.Tables.ForgedRarities[normal.BID];
        return
        [
            .. turn
                .Config.ItemArtifacts.Where(item => item.BID == normal.BID)
                .Where(item => item == normal || item.Rarity > normal.Rarity && item.Rarity <= maxRarity)
                .Select(item => recipe.Result[0].Type.Of(item.ID)),
        ];
    }
}
