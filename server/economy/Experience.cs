namespace Korvo.LocalServer;

/// <summary>Gives the player experience, and raises his level.</summary>
static class Experience
{
    /// <summary>The value of <c>ExpMax</c> on the highest level, because there is no next level.</summary>
    const int NoNextLevel = -1;

    /// <summary>Both types mean experience: rewards in tables have the type PLAYER, and crafts grant EXP.</summary>
    [GrantHandler(ItemType.PLAYER), GrantHandler(ItemType.EXP)]
    static void GrantExperience(Turn turn, ShortItemDto reward)
    {
        var info = turn.Account.Info;
        var levelEnds = turn.Content.Tables.PlayerLevels;
        int maxLevel = levelEnds.Count;
        info.Exp = (int)Math.Min(info.Exp + reward.Value, int.MaxValue);
        while (info.Level < maxLevel && info.Exp >= GetLevelEnd(info.Level))
        {
            int level = ++info.Level;
            info.ExpPrev = GetLevelEnd(level - 1);
            info.ExpMax = level < maxLevel ? GetLevelEnd(level) : NoNextLevel;

            var recipes = turn
                .Config.UnlockOnLevel.GetValueOrDefault(level, [])
                .Where(opened => opened.Type == UnlockContentType.Recipe);
            turn.Grant(recipes.Select(recipe => ItemType.RECIPE.Of(recipe.Id)));
            var gift = turn.GrantBeyondLimits(turn.Content.Tables.LevelRewards.GetValueOrDefault(level));
            turn.Push(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = level, Reward = gift });
            turn.Publish(new LevelReached(level));
        }
        turn.Refresh(RemoteEventName.player);

        int GetLevelEnd(int level) => levelEnds[level - 1];
    }

    /// <summary>Subtracts the experience of earlier levels, because the client's bar starts at 0 each time.</summary>
    public static AccountInfoDTO SubtractEarlierLevels(AccountInfoDTO info)
    {
        info = Json.Copy(info);
        info.Exp -= info.ExpPrev;
        if (info.ExpMax != NoNextLevel)
            info.ExpMax -= info.ExpPrev;
        info.ExpPrev = 0;
        return info;
    }
}

public sealed record LevelReached(int Level) : DomainEvent;
