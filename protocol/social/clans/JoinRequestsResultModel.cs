namespace Korvo.Remote;

/// <summary>The requests and invitations of the player, and of the clan that he leads.</summary>
public sealed class JoinRequestsResultModel : RemoteModel
{
    // The first letter of these two keys is Cyrillic.
    public List<MyClanJoinRequestDTO> СlanReceivedRequests = [];
    public List<MyClanJoinRequestDTO> СlanSentRequests = [];

    public List<ClanJoinRequestDTO> PersonalReceivedRequests = [];
    public List<ClanJoinRequestDTO> PersonalSentRequests = [];
}

public abstract class BaseJoinRequestDTO
{
    public string RequestId;
    public ClanRequestJoinStatus CandidateStatus;
    public ClanRequestJoinStatus ApproverStatus;

    /// <summary>Whether the request is still open. Answered requests are still sent for some days.</summary>
    public ClanRequestJoinStatus RequestStatus;
}

/// <summary>A player's request to join a clan, or an invitation to him, with the clan's data.</summary>
public sealed class ClanJoinRequestDTO : BaseJoinRequestDTO
{
    public int CandidatePlayerId;
    public string CandidateId;
    public string ClanId;
    public string ClanName;
    public string ClanShortName;
    public ClanHeraldicDto ClanCrest;
    public string Language;
    public string InviterId;
    public long InviteDate;
    public string InviterName;
}

/// <summary>A player's request to join the clan, or an invitation to him, with the player's data.</summary>
public sealed class MyClanJoinRequestDTO : BaseJoinRequestDTO
{
    public int InviterId;
    public string InviterName;
    public long InviteDate;
    public int CandidatePlayerId;
    public string CandidateName;
    public string CandidateAvatar;
    public string CandidateFrame;
    public int CandidateSquadRating;
}

public enum ClanRequestJoinStatus
{
    OPEN = 0,
    ACCEPTED = 1,
    DECLINED = 2,
}
