/*
 * Turns the server's record of a letter into the texts, blocks, reward items and times that the
 * mailbox shows. MailStorage creates the object through the factory and calls UpdateData at once,
 * because properties such as Id read the record and fail without it. The read and collected flags
 * live in the record itself, so the states derived from them change as soon as MarkViewed or
 * MarkCollected runs.
 */
namespace Korvo.Game.Mail;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Tools;
using Korvo.UI;

/// <summary>A letter in the player's mailbox.</summary>
public sealed class MailData(
    ItemFactory itemFactory,
    PlayerAccountInfo playerAccountInfo,
    CacheDataController cacheDataController,
    MailBlockFactory mailBlockFactory
) : INotificationBadge, IComparable<MailData>
{
    const string UserName = "{username}";

    MailDto _mailDto;
    long _arrivalDate;
    long _expireDate;
    INotificationBadge _parent;

    public List<ItemBase> Rewards { get; } = [];
    public MailBlockTitle TitleBlock { get; private set; }
    public List<MailBlockBase> MailBlocks { get; private set; } = [];

    [IsKey]
    public string Id => _mailDto.Metadata.Id;
    public string Category => _mailDto.Metadata.Category;
    public string Icon => _mailDto.Metadata.Icon;

    [Unused]
    public string MailTypeIcon => Icon;
    public string Title => _mailDto.Title.Title;
    public string Sender => _mailDto.Title.Sender;
    /// <summary>
    /// Never negative. At 0 the letter has expired, and MailStorage leaves it out.
    /// </summary>
    public int ExpiresIn => Math.Max(TimeTools.GetSecondsUntil(_expireDate), 0);
    public int TimeSinceArrival => Math.Max(-TimeTools.GetSecondsUntil(_arrivalDate), 0);
    public bool IsRewardExists => Rewards.Count > 0;
    public bool IsRewardTaken => _mailDto.Reward is { IsRewardCollected: true };
    public bool ShowTakeRewardButton => IsRewardExists && !IsRewardTaken;

    [Unused]
    public bool ShowCloseButton => !ShowTakeRewardButton;
    public bool IsNeedShowClaimedReward => IsRewardExists && IsRewardTaken;
    public bool IsViewed => _mailDto.Metadata.IsViewed;
    /// <summary>
    /// A letter that was opened but still offers a reward does not count as fully viewed.
    /// </summary>
    public bool IsFullyViewed => IsViewed && !ShowTakeRewardButton;
    /// <summary>
    /// Compares ids instead of objects, because each update of the storage creates new objects for
    /// the same letters.
    /// </summary>
    public bool IsSelected => cacheDataController.GetData<MailData>(UIConst.SELECTED_MAIL_CACHE_NAME)?.Id == Id;

    [Unused]
    public bool IsNeedShowViewedState => IsFullyViewed && !IsSelected;

    [Unused]
    public INotificationBadge BadgeInterface => this;

    public List<string> GetId() => [Id];

    public INotificationBadge GetParent() => _parent;

    public void SetParent(INotificationBadge parent) => _parent = parent;

    /// <summary>Sorts the newest letters first.</summary>
    public int CompareTo(MailData other) =>
        other == null ? -1 : other._mailDto.Title.SendTime.CompareTo(_mailDto.Title.SendTime);

    public void UpdateData(MailDto record)
    {
        _mailDto = record;
        _arrivalDate = record.Title.SendTime;
        _expireDate = record.Metadata.ExpirationTime;
        CheckUsername(); // Replaces the placeholder for the player's name in the texts.
        CreateRewards();
        TitleBlock = mailBlockFactory.GetTitleBlock(record.Title);
        // Missing content gives an empty list. Unknown block types come back from the factory as
        // null and are dropped.
        MailBlocks = [.. (record.Content ?? []).Select(mailBlockFactory.GetMailBlock).Where(block => block != null)];
    }

    public void MarkViewed() => _mailDto.Metadata.IsViewed = true;

    public void MarkCollected()
    {
        MarkViewed();
        // Does nothing for a letter without a reward.
        _mailDto.Reward?.IsRewardCollected = true;
    }

    void CheckUsername()
    {
        // Changes the record in place, and the text blocks read their text from there.
        foreach (var text in (_mailDto.Content ?? []).OfType<TextMailBlockDto>())
            text.text = text.text?.Replace(UserName, playerAccountInfo.Name.Value);
    }

    void CreateRewards()
    {
        // The list object is reused, so a second update would otherwise add the items twice.
        Rewards.Clear();
        foreach (var reward in _mailDto.Reward?.Rewards ?? [])
            if (itemFactory.GetItem(reward) is { } item)
                Rewards.Add(item);
    }

    public sealed class Factory : Factory<MailData>;
}
