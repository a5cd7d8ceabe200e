namespace Korvo.Game.Mail;

/// <summary>A letter to the player.</summary>
public sealed class MailDto
{
    public TitleBlock Title;
    public MetaDataBlock Metadata;
    public RewardBlock Reward;
    public List<BaseMailBlockDto> Content;
}

public sealed class TitleBlock
{
    public string Title,
        Sender,
        Image;
    public long SendTime;
}

public sealed class MetaDataBlock
{
    public string Id,
        AccountId,
        Category,
        Icon;
    public long ExpirationTime;
    public bool IsViewed;
}

public sealed class RewardBlock
{
    public bool IsRewardCollected;
    public List<ShortItemDto> Rewards;
}
