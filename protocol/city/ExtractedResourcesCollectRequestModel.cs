namespace Korvo.Remote;

/// <summary>Collects all that a building has produced. Refused if there is no room for the named resource.</summary>
public sealed class ExtractedResourcesCollectRequestModel : RemoteRequest
{
    public string HouseType;
    public string ResourceId;
}

public sealed class ExtractedResourcesCollectResultModel : RemoteModel
{
    public string HouseType;
    public string Uid;
    public List<InventoryItemDto> Reward;
    public BaseRewardContainer RewardContainer;
}
