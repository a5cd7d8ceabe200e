namespace Korvo.Protocol;

/// <summary>What only the server knows of a mission.</summary>
public sealed class MissionTerms
{
    /// <summary>What each hero learns who took part in a victory.</summary>
    public int HeroExperience;

    /// <summary>
    /// Seconds from the victory before it until it opens, and from its own until it opens again; 0 for at once, and for
    /// never.
    /// </summary>
    public int OpensAfter,
        ReopensAfter;

    /// <summary>The stage of content that its victory begins.</summary>
    public int Stage;
}
