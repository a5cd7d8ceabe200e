/*
 * Opens the labyrinth screen and its popups, and leaves those that ask for a choice. The steps are
 * extension calls on the driver, and each entry only chains them. The popups opened through
 * OpenCellChoice are the same ones that have an exit route.
 */
namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;

sealed class LabyrinthRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["LabyrinthScreenNode"] = game => game.OpenLabyrinth(),
            ["LabyrinthUnitInfoPopupNode"] = game => game.OpenLabyrinth().Tap("Odile"),
            ["ResurrectUnitConfirmPopupNode"] = game => game.KillHeroAndOpenPopup().Tap("Bring back"),
            ["AddLabyrinthUnitPopupNode"] = game => game.OpenCellChoice(LayrinthCellType.unit),
            ["AddBountyPopupNode"] = game => game.OpenCellChoice(LayrinthCellType.bounty),
            ["ResurrectUnitPopupNode"] = game => game.OpenCellChoice(LayrinthCellType.resurrection),
        };

    /// <summary>
    /// These popups are left by choosing an option, so leaving one can change the labyrinth. A new
    /// OpenCellChoice entry probably needs its exit here under the same key.
    /// </summary>
    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["AddLabyrinthUnitPopupNode"] = game => game.ChooseFirstOption(),
            ["AddBountyPopupNode"] = game => game.ChooseFirstOption(),
            ["ResurrectUnitPopupNode"] = game => game.ChooseFirstOption(),
        };
}
