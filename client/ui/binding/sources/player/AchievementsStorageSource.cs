/*
 * Offers the player's AchievementsStorage as a data root, through DataSource alone.
 */
namespace Korvo.UI;

using Korvo.Game.Achievements;

public sealed class AchievementsStorageSource(AchievementsStorage achievementsStorage)
    : DataSource<AchievementsStorage>(achievementsStorage);
