namespace Korvo.Remote;

/// <summary>Buys an entry of the shop for the game's own currencies.</summary>
public sealed class InternalPurchaseRequestDto : RemoteRequest
{
    public string Key_code;
}

public sealed class BuyStoreModel : RemoteModel
{
    public BaseRewardContainer RewardContainer;
}
