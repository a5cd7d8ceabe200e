namespace Korvo.Remote;

/// <summary>Collects a resource that a building has produced.</summary>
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
