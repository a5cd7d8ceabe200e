namespace Korvo.LocalServer;

using Korvo.Game.Achievements;

/// <summary>Rewards the player when one of his statistics reaches a certain value.</summary>
static class Achievements
{
    [View(RemoteEventName.achievements)]
    static AchievementsDto All(Turn turn) =>
        new()
        {
            Achievements = turn.Content.Rules.Feats.Achievements.ConvertAll(terms => new AchievementDto
            {
                Id = terms.Id,
                Value = turn.GetProgress(terms),
                MaxValue = terms.Goal,
                Reward = terms.Reward,
                IsRewardTaken = turn.Account.GiftsTaken.Contains(terms.Id),
            }),
        };

    [Request(RemoteEventName.take_achievement)]
    static void CollectReward(Turn turn, SimpleStringDto request)
    {
        var terms =
            turn.Content.Rules.Feats.Achievements.Find(achievement => achievement.Id == request.Data)
            ?? throw new Refusal(Refusal.BadRequest);
        turn.Require(turn.GetProgress(terms) == terms.Goal, "error_achievement_not_reached");
        turn.GrantOnce(terms.Id, terms.Reward);
        turn.Publish(new AchievementRewarded(terms.Id));
        turn.Refresh(RemoteEventName.achievements);
    }

    /// <summary>Grants a reward that the player can get only once.</summary>
    public static void GrantOnce(this Turn turn, string gift, List<ShortItemDto> reward)
    {
        turn.Require(!turn.Account.GiftsTaken.Contains(gift), "error_reward_taken");
        turn.Account.GiftsTaken.Add(gift);
        turn.GrantBeyondLimits(reward);
    }

    /// <summary>Sends the achievements again, if one with an open reward depends on this statistic.</summary>
    public static void ShowProgress(this Turn turn, string statistic)
    {
        var hanging = turn.Content.Rules.Feats.Achievements.FindAll(terms => terms.Statistic == statistic);
        if (hanging.Exists(terms => !turn.Account.GiftsTaken.Contains(terms.Id)))
            turn.Refresh(RemoteEventName.achievements);
    }

    static int GetProgress(this Turn turn, AchievementTerms terms) =>
        (int)Math.Min(terms.Goal, turn.Account.GetStatistic(terms.Statistic));
}

/// <summary>The player has collected the reward of an achievement.</summary>
public sealed record AchievementRewarded(string Id) : DomainEvent;
