namespace Korvo.Remote;

/// <summary>The reply to taking the reward of a ladder season or a battle's chest.</summary>
public sealed class RewardResultModel : RemoteModel
{
    public List<InventoryItemDto> Reward;
    public BaseRewardContainer RewardContainer;
}
