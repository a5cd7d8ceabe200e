namespace Korvo.Remote;

/// <summary>Founds a clan, or changes the player's own. The event decides which.</summary>
public sealed class ClanCreateModel : IdFirstRequest
{
    public string AccountId;
    public string FullName;
    public string ShortName;
    public string Language;
    public ClanHeraldicDto Crest;

    /// <summary>The power that a player needs to join.</summary>
    public int MinimalPower;

    /// <summary>If true, players with enough power can join without a request.</summary>
    public bool AutoJoin;
    public string Desc;

    /// <summary>A description that only members see.</summary>
    public string PrivateDesc;
}
