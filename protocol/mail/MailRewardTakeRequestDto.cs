namespace Korvo.Remote;

/// <summary>Collects the rewards of one or more letters.</summary>
public sealed class MailRewardTakeRequestDto : RemoteRequest
{
    public List<string> MailIds;
}

public sealed class MailRewardTakeCallbackModel : RemoteModel
{
    public List<string> MailIds;
    public List<InventoryItemDto> Reward;
    public BaseRewardContainer RewardContainer;
}
