namespace Korvo.Remote;

/// <summary>Delivers what was bought for real money.</summary>
public sealed class PurchaseResponseDto : RemoteModel
{
    public string ProductId;
    public BaseRewardContainer RewardContainer;
    public string Transaction;
}
