namespace Korvo.Game.DTO;

/// <summary>A clan as its members see it.</summary>
public sealed class ClanPrivateData
{
    public string Id,
        Name,
        ShortName,
        Language;
    public ClanHeraldicDto Crest;
    public string Desc;
    public long CreateDate;
    public int ClanPower,
        MembersCount;
    public List<ClanMemberDTO> Members = [];
    public string PrivateDesc;
    public int MinimalPower;
    public bool AutoJoin;
}

public sealed class ClanMemberDTO
{
    public string AccountId;
    public int PlayerId;
    public string Name,
        Avatar,
        Frame;
    public int SquadRating,
        HonorPoints,
        InflictedWounds;
    public ClanRoles Role;
    public long JoinDate;
    public bool CanHaveDuel;
    public long Invested;
}

public enum ClanRoles
{
    LEADER = 0,
    MEMBER = 1,
}

/// <summary>A clan as everybody else sees it.</summary>
public sealed class PublicClanDTO
{
    public string Id,
        Name,
        ShortName,
        Language;
    public ClanHeraldicDto Crest;
    public string Desc;
    public long CreateDate;
    public int ClanPower,
        MembersCount,
        MembersLimit,
        Level,
        MinimalPower;
    public bool AutoJoin;
}
