/*
 * Brings the player into the forge game, its settings or its reward window. Begin readies the
 * account and opens the forge, and Smith works until the given stage, or to the end if none is
 * given. The forge screen also has its own way out.
 */
namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.Remote;

sealed class ForgeWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            [Smithing.Screen] = game => Begin(game, "make_sword_3").Smith(until: ScenarioState.Forging),
            ["MiniGameSettingsPopupNode"] = game => Begin(game, "make_sword_3").Tap("settings"),
            [Smithing.Reward] = game => Begin(game, "make_knife_1").Smith(),
        };

    public Dictionary<string, Action<Driver>> WaysOut => new() { [Smithing.Screen] = game => game.LeaveForge() };

    /// <summary>With all that it takes, and with a free slot: those who came before may have used them up.</summary>
    static Driver Begin(Driver game, string recipe)
    {
        game.Pair.Act(turn =>
        {
            // Empties the whole list on the server; the refresh below passes this on before the
            // forge is opened.
            turn.Account.RunningCrafts.Clear();
            turn.GrantBeyondLimits(turn.Config.CraftRecipesMap[recipe].Ingredients);
            turn.Refresh(RemoteEventName.player);
        });
        return game.Rest().OpenForge(recipe);
    }
}
