namespace Korvo.Game.Controllers;

/// <summary>The view in which a model is shown. It determines the dummy and the animations.</summary>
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
