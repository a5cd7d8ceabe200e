namespace Korvo.Protocol;

/// <summary>What the client need not know of a floor of the tower.</summary>
public sealed class FloorTerms
{
    /// <summary>A mission of the story that is about as hard.</summary>
    public string Like;

    /// <summary>What each hero learns who took part in the victory.</summary>
    public int HeroExperience;
}
