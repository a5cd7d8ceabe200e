namespace Korvo.Protocol;

using Korvo.Game.DTO;

/// <summary>The server's own rules for clans.</summary>
public sealed class ClanTables
{
    /// <summary>The maximum number of members.</summary>
    public int Members;

    /// <summary>The number of shapes for emblems.</summary>
    public int Patterns = 1;

    /// <summary>The number of logos for emblems.</summary>
    public int Logos = 1;

    /// <summary>The number of colours for emblems.</summary>
    public int Colors = 1;

    /// <summary>The clans that exist from the start, whose members are bots.</summary>
    public List<NeighbourClanTemplate> Clans = [];

    /// <summary>Whether an emblem consists of existing parts.</summary>
    public bool IsValidEmblem(ClanHeraldicDto emblem) =>
        emblem is { Patterns: [var pattern, var logo], Colors: [var crestColor, var logoColor] }
        && IsValidIndex(Patterns, pattern)
        && IsValidIndex(Logos, logo)
        && IsValidIndex(Colors, crestColor)
        && IsValidIndex(Colors, logoColor);

    static bool IsValidIndex(int count, int index) => index >= 0 && index < count;
}

/// <summary>A clan that exists from the start.</summary>
public sealed class NeighbourClanTemplate
{
    public string Id;
    public string Tag;
    public string Language;
    public ClanHeraldicDto Crest;
    public bool AutoJoin;
    public int MinimalPower;
    public int Members;

    /// <summary>The rank of the clan's members among all bots, from 0 for the weakest to 99.</summary>
    public int Standing;
}
