/*
 * Opens the forge game, its settings and its reward. OpenForge prepares the account and enters the
 * forge; DoForgeWork then stops at the forging stage for the picture of the game, or runs on to
 * the reward when no stage is given.
 */
namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.Remote;

sealed class ForgeRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            [ForgeActions.ForgeNode] = game =>
                OpenForge(game, "make_sword_3").DoForgeWork(until: ScenarioState.Forging),
            ["MiniGameSettingsPopupNode"] = game => OpenForge(game, "make_sword_3").Tap("settings"),
            [ForgeActions.RewardNode] = game => OpenForge(game, "make_knife_1").DoForgeWork(),
        };

    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new() { [ForgeActions.ForgeNode] = game => game.LeaveForge() };

    /// <summary>Adds the ingredients and frees the craft slots, because earlier routes may have used them.</summary>
    static Driver OpenForge(Driver game, string recipe)
    {
        game.Pair.RunTurn(turn =>
        {
            // Removes all running crafts, so a later route that needs one has to start its own.
            turn.Account.RunningCrafts.Clear();
            turn.GrantBeyondLimits(turn.Config.CraftRecipesMap[recipe].Ingredients);
            turn.Refresh(RemoteEventName.player);
        });
        return game.WaitForIdle().OpenForge(recipe);
    }
}
