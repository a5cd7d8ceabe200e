namespace Korvo.Game.DTO;

/// <summary>A clan's emblem, as indices into the heraldry tables: first for the crest, then for the logo.</summary>
public sealed class ClanHeraldicDto
{
    public List<int> Patterns;
    public List<int> Colors;
}

/// <summary>A player's clan, as it is shown next to his name.</summary>
public sealed class ClanShortInfoDto
{
    public string ClanId;
    public string ClanName;
    public string ClanTag;
    public ClanHeraldicDto Heraldic;
}
