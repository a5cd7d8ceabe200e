namespace Korvo.Remote;

/// <summary>Buys resources that the player could also win in expeditions.</summary>
public sealed class GrindBuyResourceRequestDto : RemoteRequest
{
    public List<GrindBuyRequest> BuyRequest;

    public sealed class GrindBuyRequest
    {
        public string ResourceId;
        public int Amount;
    }
}

public sealed class BuyResourceResultModel : RemoteModel
{
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}
