namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>A clan and its members, the first ones first.</summary>
public sealed class Clan : SharedRecord
{
    /// <summary>The name in small letters, by which clans are looked for.</summary>
    [Indexed]
    public string PlainName = "";

    /// <summary>The tag, in capitals.</summary>
    [Indexed]
    public string Tag = "";

    public string Name = "";

    /// <summary>The code of its language; null if it speaks that of whoever reads of it.</summary>
    public string? Language;
    public ClanHeraldicDto Crest = new() { Patterns = [], Colors = [] };

    /// <summary>For everybody to read.</summary>
    public string Description = "";

    /// <summary>For the members alone.</summary>
    public string PrivateDescription = "";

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
    public ClanMember? Member(int player) => Members.Find(member => member.Player == player);

    // ---- as somebody reads of it ----

    public string NameFor(Turn reader) => Read(reader, Name, ".name");

    public string DescriptionFor(Turn reader) => Read(reader, Description, ".text");

    public string PrivateDescriptionFor(Turn reader) => Read(reader, PrivateDescription, ".inside");

    public string LanguageFor(Turn reader) => Language ?? reader.Account.Language;

    /// <summary>
    /// What neighbours wrote when they founded it, everybody reads in his own language. What a player has written stays
    /// as it is.
    /// </summary>
    string Read(Turn reader, string written, string part) =>
        written == reader.Content.English[Id + part] ? reader.Texts[Id + part] : written;

    public ClanShortInfoDto ShortInfoFor(Turn reader) =>
        new()
        {
            ClanId = Id,
            ClanName = NameFor(reader),
            ClanTag = Tag,
            Heraldic = Crest,
        };
}

/// <summary>A player's place in his clan. It ends when he leaves.</summary>
public sealed class ClanMember
{
    public int Player;
    public long Since;

    /// <summary>The power of his squad when others were last told of it.</summary>
    public int Power;
}

/// <summary>The player belongs to a clan from now on.</summary>
public sealed record ClanJoined(string Clan) : DomainEvent;

/// <summary>The player no longer belongs to a clan, which may have ended with him.</summary>
public sealed record ClanLeft(string Clan) : DomainEvent;
