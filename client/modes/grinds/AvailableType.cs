namespace Korvo.GrindBattles;

/// <summary>How the player can get a missing material of a recipe.</summary>
public enum AvailableType
{
    None,
    GoToGrindOnMap,
    FastGrind,
}
