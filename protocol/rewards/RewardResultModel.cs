namespace Korvo.Remote;

/// <summary>The reply to collecting the reward of a ladder season or the chest for won battles.</summary>
public sealed class RewardResultModel : RemoteModel
{
    public List<InventoryItemDto> Reward;
    public BaseRewardContainer RewardContainer;
}
