namespace Korvo.Remote;

/// <summary>Sent when the player gets what he has bought for real money.</summary>
public sealed class PurchaseResponseDto : RemoteModel
{
    public string ProductId;
    public BaseRewardContainer RewardContainer;
    public string Transaction;
}
