namespace Korvo.Game.Controllers;

/// <summary>The view that a figure is loaded for. It chooses the dummy and the moves.</summary>
public enum ModelType
{
    City,
    Battle,
    Ghost,
    _null_,
    Avatar,
    Dialog,
    Profile,
    CityWalking,
    GrandTournament,
    Labyrinth,
    LabyrinthMonster,
}
