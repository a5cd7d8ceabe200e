namespace Korvo.Tests.Modes;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>The labyrinth as a player goes through it.</summary>
[Collection(nameof(OneClient))]
public sealed class LabyrinthTests
{
    [Fact]
    public void A_squad_fights_its_way_from_the_gate_to_the_last_chest() => Walk.Through("late", game =>
    {
        game.Pair.Server.Game.Act(game.Get<Player>().ID, turn => turn.MakeHeroesMighty());
        game.FindLabyrinth("labyrinth_1").Tap("Battle").Tap("arrow-on").Wait(TimeSpan.FromSeconds(1)).Tap("Enter").See("labyrinth gate");
        game.Tap("Go in").AwaitLabyrinth().See("labyrinth");
        var (run, seen) = (game.Get<LabyrinthController>(), new HashSet<LayrinthCellType>());
        for (int steps = 0; !run.LabyrinthEntity.IsCompleted; steps++)
        {
            Assert.True(steps < 15, "The squad does not get on.");
            // What has not been met yet comes first, battles last.
            var next = game.WaysAhead.OrderBy(cell => seen.Contains(cell.CellType)).ThenBy(cell => cell.CellType == LayrinthCellType.battle).First();
            seen.Add(next.CellType);
            game.See("labyrinth step").WalkTo(next);
            if (next is RewardLabyrinthCell) game.See("labyrinth chest").Tap("Collect");
        }
        game.See("labyrinth end").Expect("The way out!");
    });
}
