namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>A clan and its members, the first ones first.</summary>
public sealed class Clan : SharedRecord
{
    /// <summary>The name in small letters, by which clans are looked for.</summary>
    [Indexed]
    public string PlainName;

    /// <summary>The tag, in capitals.</summary>
    [Indexed]
    public string Tag;

    public string Name;
    public string Language;
    public ClanHeraldicDto Crest;

    /// <summary>For everybody to read.</summary>
    public string Description;

    /// <summary>For the members alone.</summary>
    public string PrivateDescription;

    /// <summary>The power that a newcomer needs.</summary>
    public int MinimalPower;

    /// <summary>Whoever is strong enough comes in without being asked.</summary>
    public bool AutoJoin;

    public long Founded;
    public int Leader;
    public List<ClanMember> Members = [];

    /// <summary>The id of its channel in the chat.</summary>
    [JsonIgnore]
    public string Channel => "clan_" + Id;

    [JsonIgnore]
    public int Power => Members.Sum(member => member.Power);

    /// <summary>A player's place in this clan; null for somebody who is not in it.</summary>
    public ClanMember Member(int player) => Members.Find(member => member.Player == player);

    [JsonIgnore]
    public ClanShortInfoDto ShortInfo =>
        new()
        {
            ClanId = Id,
            ClanName = Name,
            ClanTag = Tag,
            Heraldic = Crest,
        };
}

/// <summary>A player's place in his clan. It ends when he leaves.</summary>
public sealed class ClanMember
{
    public int Player;
    public long Since;

    /// <summary>The power of his squad when he last came or went.</summary>
    public int Power;
}

/// <summary>The player belongs to a clan from now on.</summary>
public sealed record ClanJoined(string Clan) : Happening;

/// <summary>The player no longer belongs to a clan, which may have ended with him.</summary>
public sealed record ClanLeft(string Clan) : Happening;
