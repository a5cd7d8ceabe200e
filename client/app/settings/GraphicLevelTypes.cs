namespace Korvo.App;

/// <summary>The quality of the graphics.</summary>
public enum GraphicLevelTypes
{
    EnergySaving = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    Count = 4,
}
