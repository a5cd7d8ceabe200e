namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.MiniGame;
using Korvo.UI;

sealed class ForgeWays : IGalleryWays
{
    const string Recipe = "make_sword_3";

    public Dictionary<string, Action<Driver>> Ways => new()
    {
        [Smithing.Screen] = game => Prepare(game).OpenForge(Recipe).Smith(until: ScenarioState.Forging),
        ["MiniGameSettingsPopupNode"] = game => Prepare(game).OpenForge(Recipe).Tap("settings"),
        [Smithing.Reward] = game => Prepare(game).OpenForge("make_knife_1").Smith(),
    };

    public Dictionary<string, Action<Driver>> WaysOut => new() { [Smithing.Screen] = game => game.LeaveForge() };

    /// <summary>Each visit may use up what the recipe takes.</summary>
    static Driver Prepare(Driver game)
    {
        game.Pair.Server.Game.Act(game.Get<Player>().ID, turn => turn.Grant(turn.Config.CraftRecipesMap[Recipe].Ingredients));
        return game.Rest();
    }
}
