namespace Korvo.LocalServer;

using Korvo.MiniGame;

/// <summary>
/// Making things by hand. Each recipe that the player knows, and whose pieces the forge has, is on offer at any time,
/// and anew after each result or cancellation. The client says how good the piece has become; so an offer is good once,
/// and only for what it names.
/// </summary>
static class ForgeRequests
{
    /// <summary>Results that a slow connection has held back for so long may arrive all at once.</summary>
    const int SecondsOfGrace = 60;

    [View(RemoteEventName.minigame)]
    static MinigameStartModel Offers(Turn turn) =>
        new()
        {
            Minigames =
            [
                .. Forged(turn)
                    .Select(recipe => new MinigameModel
                    {
                        Uuid = OfferId(turn, recipe),
                        TemplateId = recipe.TemplateId,
                        BaseQuality = Json.Copy(recipe.Result[0]),
                        Items = Results(turn, recipe),
                    }),
            ],
        };

    /// <summary>
    /// Ends the work on a piece. Without a result it was given up, and nothing is lost. A piece that took so much work
    /// is never refused for want of room.
    /// </summary>
    [Request(RemoteEventName.minigame)]
    static RemoteModel Finish(Turn turn, MiniGameResultModel request)
    {
        var recipe =
            Forged(turn).FirstOrDefault(recipe => OfferId(turn, recipe) == request.Uuid)
            ?? throw new Refusal("error_forge_offer_gone");
        turn.Account.ForgeRuns[recipe.TemplateId] = turn.Account.ForgeRuns.GetValueOrDefault(recipe.TemplateId) + 1;
        turn.Refresh(RemoteEventName.minigame);
        if (request.Result == null)
            return null;

        var result =
            Results(turn, recipe).Find(item => item.Id == request.Result) ?? throw new Refusal("error_forge_result");
        turn.Require(turn.CanUse(recipe), "error_requirements");
        Work(turn, recipe);
        turn.For(recipe.Id).Pay(recipe.Ingredients, turn.Chosen(request.ItemUIDs));
        var reward = turn.GrantBeyondLimits(result);
        turn.LearnFrom(recipe, reward);
        return new MinigameCollectResultModel { Reward = reward };
    }

    /// <summary>
    /// The least that a piece takes. The quickest hands need more: fire and water take their time, and every part has
    /// to be carried.
    /// </summary>
    public static long LeastSeconds(CraftRecipeDto recipe) => 11 + recipe.Ingredients.Sum(part => part.Value);

    /// <summary>Takes the time for a piece. Nobody makes two at once, whatever their recipes.</summary>
    static void Work(Turn turn, CraftRecipeDto recipe)
    {
        var smith = turn.Account.Smith;
        // A clock that was set back says nothing about him.
        long idleSince = smith.BusyUntil > turn.UnixNow ? 0 : smith.BusyUntil;
        smith.BusyUntil = Math.Max(idleSince, turn.UnixNow - SecondsOfGrace) + LeastSeconds(recipe);
        turn.Require(smith.BusyUntil <= turn.UnixNow, "error_forge_too_quick");
    }

    static IEnumerable<CraftRecipeDto> Forged(Turn turn) =>
        turn.Account.KnownRecipes().Where(recipe => turn.Content.Rules.ForgedRecipes.Contains(recipe.TemplateId));

    static string OfferId(Turn turn, CraftRecipeDto recipe) =>
        $"forge-{recipe.TemplateId}-{turn.Account.ForgeRuns.GetValueOrDefault(recipe.TemplateId)}";

    /// <summary>
    /// What can come of working by hand: the piece in every rarity, from the one that the recipe makes anyway to the
    /// best that can be reached.
    /// </summary>
    static List<ShortItemDto> Results(Turn turn, CraftRecipeDto recipe)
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
