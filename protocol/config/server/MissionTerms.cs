namespace Korvo.Protocol;

/// <summary>What only the server knows of a mission.</summary>
public sealed class MissionTerms
{
    /// <summary>What each hero learns who took part in a victory.</summary>
    public int HeroExperience;

    /// <summary>Seconds from the victory before this mission until it opens; 0 for at once.</summary>
    public int OpensAfter;

    /// <summary>Seconds from its own victory until it opens again; 0 for never.</summary>
    public int ReopensAfter;

    /// <summary>The stage of content that its victory begins.</summary>
    public int Stage;
}
