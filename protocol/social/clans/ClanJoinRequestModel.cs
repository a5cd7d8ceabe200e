namespace Korvo.Remote;

/// <summary>Asks to join a clan, or invites a player to it.</summary>
public sealed class ClanJoinRequestModel : IdFirstRequest
{
    public int Candidate;
    public string ClanId;

    /// <summary>The member who invites the candidate. Null if the candidate asks to join.</summary>
    public int? Inviter;
}

/// <summary>Answers a request or an invitation; see <see cref="ChangeClanRequestStatus"/>.</summary>
public sealed class ClanRequestChangeStatusModel : IdFirstRequest
{
    public string RequestId;
    public string NewStatus;
}

/// <summary>Declines all requests, all invitations or both; see <see cref="JoinRequestType"/>.</summary>
public sealed class DeclineAllJoinRequestModel : IdFirstRequest
{
    public string Type;
}

public enum ChangeClanRequestStatus
{
    OPEN = 0,
    ACCEPTED = 1,
    DECLINED = 2,
}

public enum JoinRequestType
{
    ANY = 0,
    REQUEST = 1,
    INVITE = 2,
}
