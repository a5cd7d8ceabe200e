/*
 * Splits a letter into title, metadata, reward and body, where the body is a list of blocks whose
 * type field tells text from links.
 */
namespace Korvo.Game.Mail;

/// <summary>A letter to the player.</summary>
public class MailDto
{
    public TitleBlock Title;
    public MetaDataBlock Metadata;
    public RewardBlock Reward;
    public List<BaseMailBlockDto> Content;
}

public sealed class TitleBlock
{
    public string Title;
    public string Sender;
    public string Image;

    /// <summary>In Unix seconds.</summary>
    public long SendTime;
}

public sealed class MetaDataBlock
{
    public string Id;
    public string AccountId;
    public string Category;
    public string Icon;

    /// <summary>In Unix seconds.</summary>
    public long ExpirationTime;
    public bool IsViewed;
}

/// <summary>
/// The flag is separate from the list, so a filled Rewards list alone does not show that the reward
/// can still be collected.
/// </summary>
public sealed class RewardBlock
{
    public bool IsRewardCollected;
    public List<ShortItemDto> Rewards;
}
