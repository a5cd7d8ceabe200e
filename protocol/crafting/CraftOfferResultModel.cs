namespace Korvo.Remote;

/// <summary>The request with which the player takes or declines a craft offer.</summary>
public sealed class CraftOfferResultModel : RemoteRequest
{
    public bool IsAccept;
    public string OfferId;
    public string ItemId;
}

/// <summary>The reply to the player's decision.</summary>
public sealed class CraftAcceptOfferModel : RemoteModel
{
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}
