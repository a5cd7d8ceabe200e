namespace Korvo.Remote;

/// <summary>Founds a clan, or changes it.</summary>
public sealed class ClanCreateModel : IdFirstRequest
{
    public string AccountId;
    public string FullName;
    public string ShortName;
    public string Language;
    public ClanHeraldicDto Crest;

    /// <summary>The power that a newcomer needs.</summary>
    public int MinimalPower;
    public bool AutoJoin;
    public string Desc;
    public string PrivateDesc;
}
