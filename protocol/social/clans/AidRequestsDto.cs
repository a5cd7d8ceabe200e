namespace Korvo.Remote;

/// <summary>The clan's open requests for items, and the player's credits for asking.</summary>
public sealed class AidRequestsDto
{
    public long CurrentCreditsCount;
    public long GainedHonorPoints;
    public long MaxCreditsCount;

    /// <summary>When the player gets new credits, in Unix seconds.</summary>
    public int RefreshTimestamp;
    public List<AidRequestDto> Requests;
}

/// <summary>A member's request for an item or a resource.</summary>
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
