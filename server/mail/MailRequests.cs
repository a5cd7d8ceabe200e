namespace Korvo.LocalServer;

using Korvo.Game.Mail;

/// <summary>Requests to read letters, to collect their rewards and to delete them.</summary>
static class MailRequests
{
    static readonly TimeSpan LeastTime = TimeSpan.FromDays(7);

    extension(MailDto letter)
    {
        public bool HasReward => letter.Reward is { IsRewardCollected: false, Rewards.Count: > 0 };
    }

    [View(RemoteEventName.mail_list)]
    static List<MailDto> All(Turn turn) => Valid(turn).ConvertAll(letter => letter.In(turn.Texts));

    [Request(RemoteEventName.mail_refresh)]
    static void Refresh(Turn turn, LocalizedModel request) => turn.Refresh(RemoteEventName.mail_list);

    [Request(RemoteEventName.mail_check_not_viewed)]
    static NotViewedMailsAmountCallback CountUnread(Turn turn, SimpleStringDto request) =>
        new() { UnopenedMailsAmount = Valid(turn).Count(letter => !letter.Metadata.IsViewed) };

    /// <summary>Marks a letter as read. One with an uncollected reward stays unread.</summary>
    [Request(RemoteEventName.mail_view)]
    static MailViewResultModel View(Turn turn, MailViewRequestDto request)
    {
        var letter = Find(turn, request.MailId);
        letter.Metadata.IsViewed |= !letter.HasReward;
        return new() { MailId = request.MailId };
    }

    /// <summary>
    /// Collects the rewards of letters, and skips those without one. Throws a <see cref="Refusal"/> if there is no
    /// reward at all.
    /// </summary>
    [Request(RemoteEventName.mail_reward_take)]
    static MailRewardTakeCallbackModel Take(Turn turn, MailRewardTakeRequestDto request)
    {
        var ids = (request.MailIds ?? []).ToHashSet();
        var letters = Valid(turn).FindAll(letter => ids.Contains(letter.Metadata.Id));
        turn.Refresh(RemoteEventName.mail_list);
        turn.Require(letters.Count > 0, "error_letter_gone");
        letters.RemoveAll(letter => !letter.HasReward);
        turn.Require(letters.Count > 0, "error_letter_empty");
        foreach (var letter in letters)
        {
            letter.Metadata.IsViewed = true;
            letter.Reward.IsRewardCollected = true;
        }
        var gifts = letters.SelectMany(letter => letter.Reward.Rewards).ToLookup(gift => gift.Type == ItemType.LOOTBOX);
        // The player opens the chests one by one afterwards, so the reply shows them closed.
        turn.GrantBeyondLimits(gifts[true]);
        var reward = gifts[true].Select(Closed).Concat(turn.GrantBeyondLimits(gifts[false])).ToList().MergeStacks();
        turn.Announce(new LettersEmptied(letters.Count));
        return new()
        {
            MailIds = letters.ConvertAll(letter => letter.Metadata.Id),
            Reward = reward,
            RewardContainer = new MailRewardContainer { Reward = reward },
        };
    }

    static InventoryItemDto Closed(ShortItemDto chest) =>
        new()
        {
            Id = chest.Id,
            TemplateId = chest.Id,
            Types = chest.Type,
            Count = chest.Value,
        };

    [Request(RemoteEventName.mail_delete_viewed)]
    static void DeleteRead(Turn turn, LocalizedModel request)
    {
        turn.Account.Letters.RemoveAll(letter => letter.Metadata.IsViewed && !letter.HasReward);
        turn.Refresh(RemoteEventName.mail_list);
    }

    /// <summary>Deletes expired letters and returns the others. One with an uncollected reward never expires.</summary>
    static List<Letter> Valid(Turn turn)
    {
        var letters = turn.Account.Letters;
        long soon = (turn.Now + LeastTime).ToUnixTimeSeconds();
        foreach (var letter in letters.Where(letter => letter.HasReward && letter.Metadata.ExpirationTime < soon))
            letter.Metadata.ExpirationTime = soon;
        letters.RemoveAll(letter => letter.Metadata.ExpirationTime <= turn.UnixNow);
        return letters;
    }

    static Letter Find(Turn turn, string id)
    {
        turn.Refresh(RemoteEventName.mail_list);
        return Valid(turn).Find(letter => letter.Metadata.Id == id) ?? throw new Refusal("error_letter_gone");
    }
}

/// <summary>The player has collected the rewards of <c>Count</c> letters.</summary>
public sealed record LettersEmptied(int Count) : DomainEvent;
