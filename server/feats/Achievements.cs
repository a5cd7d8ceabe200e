namespace Korvo.LocalServer;

using Korvo.Game.Achievements;

/// <summary>Rewards the player when one of his statistics reaches a certain value.</summary>
static class Achievements
{
    [View(RemoteEventName.achievements)]
    static AchievementsDto GetAchievements(Turn turn) =>
        new()
        {
            Achievements = turn.Content.Tables.Feats.Achievements.ConvertAll(terms => new AchievementDto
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
            turn.Content.Tables.Feats.Achievements.Find(achievement => achievement.Id == request.Data)
            ?? throw new Refusal(Refusal.BadRequest);
        turn.Require(turn.GetProgress(terms) >= terms.Goal, "error_achievement_not_reached");
        turn.GrantOnce(terms.Id, terms.Reward);
        turn.Publish(new AchievementRewarded(terms.Id));
        turn.Refresh(RemoteEventName.achievements);
    }

    /// <summary>Grants a reward that the player can get only once.</summary>
    /// <param name="rewardId">The id of an achievement or of another gift. All of them must be different.</param>
    public static void GrantOnce(this Turn turn, string rewardId, List<ShortItemDto> reward)
    {
        turn.Require(!turn.Account.GiftsTaken.Contains(rewardId), "error_reward_taken");
        turn.Account.GiftsTaken.Add(rewardId);
        turn.GrantBeyondLimits(reward);
    }

    /// <summary>Sends the achievements again, if one with an open reward depends on this statistic.</summary>
    public static void RefreshAchievements(this Turn turn, string statisticId)
    {
        var affected = turn.Content.Tables.Feats.Achievements.FindAll(terms => terms.Statistic == statisticId);
        if (affected.Exists(terms => !turn.Account.GiftsTaken.Contains(terms.Id)))
            turn.Refresh(RemoteEventName.achievements);
    }

    static int GetProgress(this Turn turn, AchievementTerms terms) =>
        (int)Math.Min(terms.Goal, turn.Account.GetStatistic(terms.Statistic));
}

/// <summary>The player has collected the reward of an achievement.</summary>
public sealed record AchievementRewarded(string Id) : DomainEvent;
