namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>A run that has begun: the squad carries a bounty and two wounds.</summary>
sealed class LabyrinthSeeder : ISeeder
{
    public int Order => 2;

    /// <summary>The gate is still to be found.</summary>
    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        turn.GrantBeyondLimits(ItemType.COIN.Of("blood", 4));
        HandlerRegistry.Default.Commands["labyrinth"](turn, ["labyrinth_2"]);
        turn.ExecuteRequest(
            RemoteEventName.activation_labyrinth,
            new LabyrinthStartModel { LabyrinthId = "labyrinth_2" }
        );
        var run = turn.Account.Labyrinth;
        run.Bounties.Add("bounty_oak");
        run.Squad[1].Health /= 2;
        run.Squad[2].Health = 0;
    }
}
