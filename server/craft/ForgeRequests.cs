namespace Korvo.LocalServer;

using Korvo.MiniGame;

/// <summary>
/// Making things by hand. The player is offered one piece at a time, of any recipe that he knows and whose pieces the
/// forge has; when it is finished or given up, the next one. The client says how good it has become; so an offer is good
/// once, and only for what it names.
/// </summary>
static class ForgeRequests
{
    [View(RemoteEventName.minigame)]
    static MinigameStartModel GetOffers(Turn turn) =>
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
    /// Ends the work on a piece. Without a result it was given up, and nothing is lost. A piece that took so much work
    /// is never refused for want of room.
    /// </summary>
    [Request(RemoteEventName.minigame)]
    static RemoteModel? FinishForging(Turn turn, MiniGameResultModel request)
    {
        turn.Refresh(RemoteEventName.minigame);
        var recipe =
            GetForgeableRecipes(turn).FirstOrDefault(recipe => GetOfferId(turn.Account, recipe) == request.Uuid)
            ?? throw new Refusal("error_forge_offer_gone");
        var smith = turn.Account.Smith;
        long took = turn.UnixNow - smith.FreeSince;
        smith.Pieces++;
        smith.FreeSince = turn.UnixNow;
        if (request.Result == null)
            return null;

        var result =
            GetPossibleResults(turn, recipe).Find(item => item.Id == request.Result)
            ?? throw new Refusal("error_forge_result");
        turn.Require(turn.CanUseRecipe(recipe), "error_requirements");
        // A clock that was set back a little says nothing about him.
        turn.Require(took < 0 || took >= GetMinSeconds(recipe), "error_forge_too_quick");
        turn.SetPurpose(recipe.Id).Pay(recipe.Ingredients, turn.GetChosenItems(request.ItemUIDs));
        var reward = turn.GrantBeyondLimits(result);
        turn.RecordCraft(recipe, reward);
        return new MinigameCollectResultModel { Reward = reward };
    }

    /// <summary>
    /// The least that a piece takes. The quickest hands need more: fire and water take their time, and every part has
    /// to be carried.
    /// </summary>
    public static long GetMinSeconds(CraftRecipeDto recipe) => 11 + recipe.Ingredients.Sum(part => part.Value);

    static IEnumerable<CraftRecipeDto> GetForgeableRecipes(Turn turn) =>
        turn.Account.KnownRecipes().Where(recipe => turn.Content.Rules.ForgedRecipes.Contains(recipe.TemplateId));

    public static string GetOfferId(Account account, CraftRecipeDto recipe) =>
        $"forge-{recipe.TemplateId}-{account.Smith.Pieces}";

    /// <summary>
    /// What can come of working by hand: the piece in every rarity, from the one that the recipe makes anyway to the
    /// best that can be reached.
    /// </summary>
    static List<ShortItemDto> GetPossibleResults(Turn turn, CraftRecipeDto recipe)
    {
        turn.Config.TryGetArtifactConfig(recipe.Result[0].Id, out var lowest);
        var best = turn.Content.Rules.ForgedRarities[lowest.BID];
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
