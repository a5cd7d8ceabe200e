namespace Korvo.Remote;

/// <summary>All open requests and invitations of the player and of the player's clan.</summary>
public sealed class JoinRequestsResultModel : RemoteModel
{
    // The first letter of these two keys is Cyrillic.
    public List<MyClanJoinRequestDTO> СlanReceivedRequests, СlanSentRequests;
    public List<ClanJoinRequestDTO> PersonalReceivedRequests, PersonalSentRequests;
}

/// <summary>A request or invitation as the player sees it.</summary>
public sealed class ClanJoinRequestDTO
{
    public string RequestId;
    public int CandidatePlayerId;
    public string CandidateId, ClanId, ClanName, ClanShortName;
    public ClanHeraldicDto ClanCrest;
    public string Language, InviterId;
    public long InviteDate;
    public string InviterName;
    public ClanRequestJoinStatus CandidateStatus, ApproverStatus, RequestStatus;
}

/// <summary>A request or invitation as the clan sees it.</summary>
public sealed class MyClanJoinRequestDTO
{
    public string RequestId;
    public int InviterId;
    public string InviterName;
    public long InviteDate;
    public int CandidatePlayerId;
    public string CandidateName, CandidateAvatar, CandidateFrame;
    public int CandidateSquadRating;
    public ClanRequestJoinStatus CandidateStatus, ApproverStatus, RequestStatus;
}

public enum ClanRequestJoinStatus
{
    OPEN = 0,
    ACCEPTED = 1,
    DECLINED = 2,
}
