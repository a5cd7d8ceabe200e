namespace Korvo.Game.DTO;

/// <summary>A clan's emblem: first the crest, then the logo, as indices into the heraldry tables.</summary>
public sealed class ClanHeraldicDto
{
    public List<int> Patterns;
    public List<int> Colors;
}

/// <summary>The clan that a player belongs to, as shown beside the player.</summary>
public sealed class ClanShortInfoDto
{
    public string ClanId;
    public string ClanName;
    public string ClanTag;
    public ClanHeraldicDto Heraldic;
}
