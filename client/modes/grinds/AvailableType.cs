namespace Korvo.GrindBattles;

/// <summary>How the player can get a missing material of a recipe. The easier the way, the higher the value.</summary>
public enum AvailableType
{
    None,
    GoToGrindOnMap,
    FastGrind,
}
