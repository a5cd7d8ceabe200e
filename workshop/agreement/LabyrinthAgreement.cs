/*
 * Compares the run through the labyrinth cell by cell, unit by unit and bounty by bounty. The
 * client's side comes from its controller, the server's from the account, and both use the same
 * three wordings.
 */
namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Where the squad stands, which ways are open to it, how everybody fares, and what they carry.</summary>
sealed class LabyrinthAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    /// <summary>
    /// A run whose id starts with the MadeUp mark is not compared: the server's own facts are
    /// returned, so no difference can arise. Without a labyrinth the client knows nothing, and
    /// whatever the server still tells counts as a difference.
    /// </summary>
    public IEnumerable<string> Known(Pair pair) =>
        pair.Get<LabyrinthController>() switch
        {
            { IsLabyrinthExist: true, LabyrinthEntity: var run } when !run.Uid.StartsWith(MazeProps.MadeUp) => Known(
                run
            ),
            { IsLabyrinthExist: true } => pair.Act(turn => Real(turn.Account).ToArray()),
            _ => [],
        };

    static IEnumerable<string> Known(LabyrinthEntity run) =>
        [
            .. run.LabyrinthCells.Cast<LabyrinthCell>().Select(cell => Cell(cell.Id, cell.CellState)).OfType<string>(),
            .. run.PlayerUnits.Select(unit => Unit(unit.Id, unit.HealthData[0])),
            .. run.Bounties.Select(bounty => Bounty(bounty.TemplateId)),
        ];

    /// <summary>
    /// OfType drops the nulls that Cell returns, as it does on the client's side.
    /// </summary>
    public IEnumerable<string> Real(Account account) =>
        [
            .. account.Labyrinth.Places.Select(place => Cell(place.Id, place.State)).OfType<string>(),
            .. account.Labyrinth.Squad.Select(unit => Unit(unit.Id, unit.Health)),
            .. account.Labyrinth.Bounties.Select(Bounty),
        ];

    /// <summary>
    /// Locked and completed cells are left out on both sides, so a cell that is locked on one and
    /// completed on the other passes as equal.
    /// </summary>
    static string Cell(string id, CellState state) =>
        state is CellState.Locked or CellState.Completed ? null : $"the cell {id} as {state}";

    static string Unit(string id, int health) => $"{id} in the labyrinth with {health} health";

    static string Bounty(string id) => $"the bounty {id}";
}
