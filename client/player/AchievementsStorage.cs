namespace Korvo.Game.Achievements;

/// <summary>The player's achievements.</summary>
public sealed class AchievementsStorage
{
    public OrderedDictionary<string, AchievementDto> Achievements { get; } = [];

    /// <summary>Those that the record does not name stay as they are.</summary>
    public void UpdateData(AchievementsDto record)
    {
        foreach (var achievement in record.Achievements ?? [])
            if (achievement.Id != null) Achievements[achievement.Id] = achievement;
    }
}
