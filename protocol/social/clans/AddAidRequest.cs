namespace Korvo.Remote;

/// <summary>Asks the clan for an item or a resource.</summary>
public sealed class AddAidRequest : IdFirstRequest
{
    public ShortItemDto Request;
}

public sealed class AidInquiryResponseModel : RemoteModel
{
    public long CurrentCreditsCount;
    public AidRequestDto CreatedRequest;
}

/// <summary>Gives a member of the clan what he has asked for.</summary>
public sealed class FillAidRequestModel : IdFirstRequest
{
    public string AidRequestId;
    public List<string> TransactionItems;
    public long ItemsCount;
    public ItemType ItemType;
    public string ItemsTemplateId;
}

public sealed class FillAidRequestCallbackModel : RemoteModel
{
    public long CurrentHonorPoints;
    public AidRequestDto UpdatedRequest;
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}

/// <summary>Collects what the player has asked for and others have given.</summary>
public sealed class AidInquiryCollectRequestModel : IdFirstRequest
{
    public List<string> Inquiries;
}

public sealed class CollectAidRequestCallbackModel : RemoteModel
{
    public List<AidRequestDto> UpdatedRequests;
    public List<InventoryItemDto> AddedItems;
}
