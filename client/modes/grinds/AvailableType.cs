namespace Korvo.GrindBattles;

/// <summary>How the player can get a material that a recipe needs and he lacks.</summary>
public enum AvailableType
{
    None,
    GoToGrindOnMap,
    FastGrind,
}
