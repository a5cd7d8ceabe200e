namespace Korvo.UI;

using Korvo.Game.Achievements;

/// <summary>"AchievementsStorage"</summary>
public sealed class AchievementsStorageSource(AchievementsStorage achievementsStorage)
    : DataSource<AchievementsStorage>(achievementsStorage);
