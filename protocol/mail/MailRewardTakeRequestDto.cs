namespace Korvo.Remote;

/// <summary>Takes what letters bring.</summary>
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
