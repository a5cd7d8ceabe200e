namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the open cells of the labyrinth, the health of the squad, and its bounties.
/// </summary>
sealed class LabyrinthConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair)
    {
        var labyrinths = pair.GetService<LabyrinthController>();
        if (!labyrinths.IsLabyrinthExist)
            return [];

        // The server does not know a faked run. Returns the server's own state, so that there is no difference.
        bool isFaked = labyrinths.LabyrinthEntity.Uid.StartsWith(LabyrinthSetup.FakePrefix);
        if (isFaked)
            return pair.RunTurn(turn => DescribeServerState(turn.Account).ToArray());

        return DescribeRun(labyrinths.LabyrinthEntity);
    }

    static IEnumerable<string> DescribeRun(LabyrinthEntity run) =>
        [
            .. run
                .LabyrinthCells.Cast<LabyrinthCell>()
                .Select(cell => DescribeCell(cell.Id, cell.CellState))
                .OfType<string>(),
            .. run.PlayerUnits.Select(unit => DescribeUnit(unit.Id, unit.HealthData[0])),
            .. run.Bounties.Select(bounty => DescribeBounty(bounty.TemplateId)),
        ];

    public IEnumerable<string> DescribeServerState(Account account) =>
        [
            .. account.Labyrinth.Places.Select(place => DescribeCell(place.Id, place.State)).OfType<string>(),
            .. account.Labyrinth.Squad.Select(unit => DescribeUnit(unit.Id, unit.Health)),
            .. account.Labyrinth.Bounties.Select(DescribeBounty),
        ];

    static string DescribeCell(string id, CellState state) =>
        state is CellState.Locked or CellState.Completed ? null : $"the cell {id} as {state}";

    static string DescribeUnit(string id, int health) => $"{id} in the labyrinth with {health} health";

    static string DescribeBounty(string id) => $"the bounty {id}";
}
