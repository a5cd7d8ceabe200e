namespace Korvo.Protocol;

using Korvo.Game.DTO;

/// <summary>What the server needs for the clans.</summary>
public sealed class ClanTables
{
    /// <summary>The most members of a clan.</summary>
    public int Members;

    /// <summary>How many shapes there are for emblems.</summary>
    public int Patterns = 1;

    /// <summary>How many signs there are for emblems.</summary>
    public int Logos = 1;

    /// <summary>How many colours there are for emblems.</summary>
    public int Colors = 1;

    /// <summary>The clans that there are from the beginning.</summary>
    public List<FoundedClan> Clans = [];

    /// <summary>Whether each part of an emblem is one of those that there are.</summary>
    public bool IsEmblem(ClanHeraldicDto emblem) =>
        emblem is { Patterns: [var pattern, var logo], Colors: [var crestColor, var logoColor] }
        && Has(Patterns, pattern)
        && Has(Logos, logo)
        && Has(Colors, crestColor)
        && Has(Colors, logoColor);

    static bool Has(int count, int index) => index >= 0 && index < count;
}

/// <summary>A clan of players whom the server plays.</summary>
public sealed class FoundedClan
{
    public string Id;
    public string Tag;
    public string Language;
    public ClanHeraldicDto Crest;
    public bool AutoJoin;
    public int MinimalPower;
    public int Members;

    /// <summary>About how strong its members are, from 0 to 99 among the neighbours.</summary>
    public int Standing;
}
