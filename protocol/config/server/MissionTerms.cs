namespace Korvo.Protocol;

/// <summary>The server's own data for a mission.</summary>
public sealed class MissionTerms
{
    /// <summary>The experience for each hero who took part in the victory.</summary>
    public int HeroExperience;

    /// <summary>Seconds from the victory in the previous mission until this mission opens; 0 for at once.</summary>
    public int OpensAfter;

    /// <summary>Seconds from a victory until the player can fight the mission again; 0 if it does not close.</summary>
    public int ReopensAfter;

    /// <summary>The stage that the player reaches, which decides what content his client downloads.</summary>
    public int Stage;
}
