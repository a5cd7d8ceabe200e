namespace Korvo.Game.Controllers;

/// <summary>The view in which a model is shown. It determines the model's root object and animations.</summary>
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
