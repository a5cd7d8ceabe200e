namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>Requests to read letters, to collect their rewards and to delete them.</summary>
static class MailRequests
{
    static readonly TimeSpan MinRewardLifetime = TimeSpan.FromDays(7);

    extension(MailDto letter)
    {
        public bool HasReward => letter.Reward is { IsRewardCollected: false, Rewards.Count: > 0 };
    }

    [View(RemoteEventName.mail_list)]
    static List<MailDto> GetLetters(Turn turn) =>
        GetValidLetters(turn).ConvertAll(letter => letter.Translate(turn.Texts));

    [Request(RemoteEventName.mail_refresh)]
    static void RefreshLetters(Turn turn, LocalizedModel request) => turn.Refresh(RemoteEventName.mail_list);

    [Request(RemoteEventName.mail_check_not_viewed)]
    static NotViewedMailsAmountCallback CountUnread(Turn turn, SimpleStringDto request) =>
        new() { UnopenedMailsAmount = GetValidLetters(turn).Count(letter => !letter.Metadata.IsViewed) };

    /// <summary>Marks a letter as read. A letter with an uncollected reward stays unread.</summary>
    [Request(RemoteEventName.mail_view)]
    static MailViewResultModel ViewLetter(Turn turn, MailViewRequestDto request)
    {
        var letter = GetLetter(turn, request.MailId);
        letter.Metadata.IsViewed |= !letter.HasReward;
        return new() { MailId = request.MailId };
    }

    /// <summary>
    /// Collects the rewards of letters, and skips letters without a reward. Throws a <see cref="Refusal"/> if no letter
    /// has a reward.
    /// </summary>
    [Request(RemoteEventName.mail_reward_take)]
    static MailRewardTakeCallbackModel CollectRewards(Turn turn, MailRewardTakeRequestDto request)
    {
        var ids = (request.MailIds ?? []).ToHashSet();
        var letters = GetValidLetters(turn).FindAll(letter => ids.Contains(letter.Metadata.Id));

        // Also sent after a refusal, because the client still shows what is no longer there.
        turn.Refresh(RemoteEventName.mail_list);
        turn.Require(letters.Count > 0, "error_letter_gone");
        letters.RemoveAll(letter => !letter.HasReward);
        turn.Require(letters.Count > 0, "error_letter_empty");

        foreach (var letter in letters)
        {
            letter.Metadata.IsViewed = true;
            letter.Reward.IsRewardCollected = true;
        }

        var gifts = letters.SelectMany(letter => letter.Reward.Rewards).ToList();
        var chests = gifts.FindAll(gift => gift.Type == ItemType.LOOTBOX);
        turn.GrantBeyondLimits(chests);
        var otherItems = turn.GrantBeyondLimits(gifts.FindAll(gift => gift.Type != ItemType.LOOTBOX));

        // The player opens the chests one by one afterwards, so the reply shows them closed.
        var reward = chests.Select(CreateClosedChest).Concat(otherItems).ToList().MergeStacks();
        turn.Publish(new MailRewardsCollected(letters.Count));
        return new()
        {
            MailIds = letters.ConvertAll(letter => letter.Metadata.Id),
            Reward = reward,
            RewardContainer = new MailRewardContainer { Reward = reward },
        };
    }

    static InventoryItemDto CreateClosedChest(ShortItemDto chest) =>
        new()
        {
            Id = chest.Id,
            TemplateId = chest.Id,
            Types = chest.Type,
            Count = chest.Value,
        };

    [Request(RemoteEventName.mail_delete_viewed)]
    static void DeleteReadLetters(Turn turn, LocalizedModel request)
    {
        turn.Account.Letters.RemoveAll(letter => letter.Metadata.IsViewed && !letter.HasReward);
        turn.Refresh(RemoteEventName.mail_list);
    }

    /// <summary>Deletes expired letters and returns the rest. Letters with an open reward never expire.</summary>
    static List<Letter> GetValidLetters(Turn turn)
    {
        var letters = turn.Account.Letters;
        long soon = (turn.Now + MinRewardLifetime).ToUnixTimeSeconds();
        foreach (var letter in letters.Where(letter => letter.HasReward && letter.Metadata.ExpirationTime < soon))
            letter.Metadata.ExpirationTime = soon;
        letters.RemoveAll(letter => letter.Metadata.ExpirationTime <= turn.UnixNow);
        return letters;
    }

    static Letter GetLetter(Turn turn, string id)
    {
        // Also sent after a refusal, because the client still shows the letter.
        turn.Refresh(RemoteEventName.mail_list);
        return GetValidLetters(turn).Find(letter => letter.Metadata.Id == id) ?? throw new Refusal("error_letter_gone");
    }
}

/// <summary>The player has collected the rewards of <c>Count</c> letters.</summary>
public sealed record MailRewardsCollected(int Count) : DomainEvent;
