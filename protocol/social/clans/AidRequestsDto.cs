namespace Korvo.Remote;

/// <summary>The requests for help that are open in the clan, and the player's credits for such requests.</summary>
public sealed class AidRequestsDto
{
    public long CurrentCreditsCount;
    public long GainedHonorPoints;
    public long MaxCreditsCount;
    public int RefreshTimestamp;
    public List<AidRequestDto> Requests;
}

/// <summary>A member's request for some of an item.</summary>
public sealed class AidRequestDto
{
    public string Id;
    public int PlayerId;
    public string Nickname;
    public string Avatar;
    public string Frame;
    public int GearScore;
    public int CreationTime;
    public int TotalGainedHelpPoints;
    public ShortItemDto RequestedItem;
    public int ReceivedCount;
    public int CollectedCount;
}

public sealed class AidInquiryUpdateModel
{
    public AidRequestDto UpdatedRequest;
}

public sealed class AidInquiryCreditResetModel
{
    public long CurrentCreditsCount;
    public long MaxCreditsCount;
}
