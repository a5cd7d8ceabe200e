/*
 * Describes a clan in two shapes without logic. ClanPrivateData, which ClanPrivateModel wraps,
 * lists the members and has the private description; PublicClanDTO, which search results carry,
 * has neither, but adds the level and the limit of members.
 */
namespace Korvo.Game.DTO;

/// <summary>The data of a clan that its members receive.</summary>
public sealed class ClanPrivateData
{
    public string Id;
    public string Name;
    public string ShortName;
    public string Language;
    public ClanHeraldicDto Crest;
    public string Desc;
    public long CreateDate;
    public int ClanPower;
    public int MembersCount;
    /// <summary>
    /// Starts empty instead of null, so that a new object can be filled or enumerated at once.
    /// </summary>
    public List<ClanMemberDTO> Members = [];
    public string PrivateDesc;
    public int MinimalPower;
    public bool AutoJoin;
}

public sealed class ClanMemberDTO
{
    public string AccountId;
    public int PlayerId;
    public string Name;
    public string Avatar;
    public string Frame;
    public int SquadRating;
    public int HonorPoints;
    public int InflictedWounds;
    public ClanRoles Role;
    public long JoinDate;
    public bool CanHaveDuel;
    public long Invested;
}

public enum ClanRoles
{
    /// <summary>
    /// As the zero value, this is also the role of a ClanMemberDTO whose Role is not set.
    /// </summary>
    LEADER = 0,
    MEMBER = 1,
}

/// <summary>The data of a clan that all players receive.</summary>
public sealed class PublicClanDTO
{
    public string Id;
    public string Name;
    public string ShortName;
    public string Language;
    public ClanHeraldicDto Crest;
    public string Desc;
    public long CreateDate;
    public int ClanPower;
    public int MembersCount;
    public int MembersLimit;
    public int Level;
    public int MinimalPower;
    public bool AutoJoin;
}
