namespace Korvo.GrindBattles;

/// <summary>How a material that is lacking can be fetched from a recipe.</summary>
public enum AvailableType
{
    None,
    GoToGrindOnMap,
    FastGrind,
}
