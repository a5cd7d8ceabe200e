/*
 * Leads to the labyrinth screen and its popups through extension calls on the driver. Popups that
 * offer a choice are opened by OpenChoice with a cell type, and each of them has a matching entry
 * in WaysOut.
 */
namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;

sealed class LabyrinthWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["LabyrinthScreenNode"] = game => game.OpenLabyrinth(),
            ["LabyrinthUnitInfoPopupNode"] = game => game.OpenLabyrinth().Tap("Odile"),
            ["ResurrectUnitConfirmPopupNode"] = game => game.FellOne().Tap("Bring back"),
            ["AddLabyrinthUnitPopupNode"] = game => game.OpenChoice(LayrinthCellType.unit),
            ["AddBountyPopupNode"] = game => game.OpenChoice(LayrinthCellType.bounty),
            ["ResurrectUnitPopupNode"] = game => game.OpenChoice(LayrinthCellType.resurrection),
        };

    /// <summary>
    /// The keys must equal those in Ways. Leaving takes the first option, so it is a real choice
    /// and not a mere step back.
    /// </summary>
    public Dictionary<string, Action<Driver>> WaysOut =>
        new()
        {
            ["AddLabyrinthUnitPopupNode"] = game => game.TakeTheFirst(),
            ["AddBountyPopupNode"] = game => game.TakeTheFirst(),
            ["ResurrectUnitPopupNode"] = game => game.TakeTheFirst(),
        };
}
