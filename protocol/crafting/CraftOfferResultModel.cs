namespace Korvo.Remote;

/// <summary>Accepts or declines an offer to exchange a crafted item for a better one.</summary>
public sealed class CraftOfferResultModel : RemoteRequest
{
    public bool IsAccept;
    public string OfferId;
    public string ItemId;
}

/// <summary>The reply to accepting or declining an offer for a better item.</summary>
public sealed class CraftAcceptOfferModel : RemoteModel
{
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}
