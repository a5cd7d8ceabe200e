namespace Korvo.Remote;

/// <summary>Removes a member from the clan.</summary>
public sealed class ExcludeFromClanModel : IdFirstRequest
{
    public int CandidateId;
}

/// <summary>Makes another member the leader.</summary>
public sealed class ChangeClanLeaderModel : IdFirstRequest
{
    public int NewLeader;
    public string ClanId;
}
