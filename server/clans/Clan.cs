namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>A clan and its members, in the order in which they joined.</summary>
public sealed class Clan : SharedRecord
{
    /// <summary>The simplified name (see <see cref="ChatText.GetComparisonKey"/>), by which clans are sorted.</summary>
    [Indexed]
    public string PlainName = "";

    /// <summary>Always in capitals.</summary>
    [Indexed]
    public string Tag = "";

    public string Name = "";

    /// <summary>The code of the clan's language; null if each player sees his own language here.</summary>
    public string? Language;
    public ClanHeraldicDto Crest = new() { Patterns = [], Colors = [] };

    /// <summary>Visible to all players.</summary>
    public string Description = "";

    /// <summary>Visible to members only.</summary>
    public string PrivateDescription = "";

    /// <summary>The squad power that a new member needs.</summary>
    public int MinimalPower;

    /// <summary>If true, players with enough power join without the leader's approval.</summary>
    public bool AutoJoin;

    public long Founded;
    public int Leader;
    public List<ClanMember> Members = [];

    /// <summary>The id of the clan's chat channel.</summary>
    [JsonIgnore]
    public string Channel => "clan_" + Id;

    [JsonIgnore]
    public int Power => Members.Sum(member => member.Power);

    /// <summary>The membership of a player; null if he is not in this clan.</summary>
    public ClanMember? FindMember(int playerId) => Members.Find(member => member.Player == playerId);

    // ---- texts in the reader's language ----

    public string GetName(Turn reader) => Localize(reader, Name, ".name");

    public string GetDescription(Turn reader) => Localize(reader, Description, ".text");

    public string GetPrivateDescription(Turn reader) => Localize(reader, PrivateDescription, ".inside");

    public string GetLanguage(Turn reader) => Language ?? reader.Account.Language;

    /// <summary>
    /// Translates a text that comes from the game's content, as in the clans of bots. Returns texts that a player
    /// has written unchanged.
    /// </summary>
    string Localize(Turn reader, string text, string keySuffix) =>
        text == reader.Content.English[Id + keySuffix] ? reader.Texts[Id + keySuffix] : text;

    public ClanShortInfoDto CreateShortInfo(Turn reader) =>
        new()
        {
            ClanId = Id,
            ClanName = GetName(reader),
            ClanTag = Tag,
            Heraldic = Crest,
        };
}

/// <summary>The membership of one player. It is deleted when he leaves the clan.</summary>
public sealed class ClanMember
{
    public int Player;
    public long Since;

    /// <summary>The power of his squad, updated when he signs in, disconnects, or changes his public profile.</summary>
    public int Power;
}

/// <summary>The player has joined a clan.</summary>
public sealed record ClanJoined(string Clan) : DomainEvent;

/// <summary>The player has left a clan. If he was its last member, the clan no longer exists.</summary>
public sealed record ClanLeft(string Clan) : DomainEvent;
