namespace Korvo.Remote;

/// <summary>Buys an entry of the shop with the game's own currency.</summary>
public sealed class InternalPurchaseRequestDto : RemoteRequest
{
    public string Key_code;
}

public sealed class BuyStoreModel : RemoteModel
{
    public BaseRewardContainer RewardContainer;
}
