namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>In the late game, a run has started. The squad has a bounty, a wounded hero and a dead one.</summary>
sealed class LabyrinthSeeder : ISeeder
{
    public int Order => 2;

    /// <summary>The labyrinth is not unlocked yet.</summary>
    public void SeedMiddleGame(Turn turn) { }

    public void SeedLateGame(Turn turn)
    {
        turn.GrantBeyondLimits(ItemType.COIN.Of("blood", 4));
        // The command opens this labyrinth, even if another one would be next. The request starts the run.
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
