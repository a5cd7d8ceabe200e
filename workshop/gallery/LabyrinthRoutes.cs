namespace Korvo.Workshop;

using Korvo.Game.Labyrinth;

sealed class LabyrinthRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["LabyrinthScreenNode"] = game => game.OpenLabyrinth(),
            ["LabyrinthUnitInfoPopupNode"] = game => game.OpenLabyrinth().Tap("Odile"),
            ["ResurrectUnitConfirmPopupNode"] = game => game.OpenFallenHero().Tap("Bring back"),
            ["AddLabyrinthUnitPopupNode"] = game => game.OpenChoice(LayrinthCellType.unit),
            ["AddBountyPopupNode"] = game => game.OpenChoice(LayrinthCellType.bounty),
            ["ResurrectUnitPopupNode"] = game => game.OpenChoice(LayrinthCellType.resurrection),
        };

    public Dictionary<string, Action<Driver>> ExitRoutes =>
        new()
        {
            ["AddLabyrinthUnitPopupNode"] = game => game.ChooseFirst(),
            ["AddBountyPopupNode"] = game => game.ChooseFirst(),
            ["ResurrectUnitPopupNode"] = game => game.ChooseFirst(),
        };
}
