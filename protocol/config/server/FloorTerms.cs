namespace Korvo.Protocol;

/// <summary>The server's own data for a floor of the tower.</summary>
public sealed class FloorTerms
{
    /// <summary>A mission of the story that is about as hard as this floor. Only used for balancing.</summary>
    public string Like;

    /// <summary>The experience for each hero who took part in the victory.</summary>
    public int HeroExperience;
}
