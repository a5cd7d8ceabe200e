/*
 * Makes the given PlayerStatisticsStorage a data root, with no override of its own.
 */
namespace Korvo.UI;

using Korvo.Game.PlayerStatistics;

public sealed class PlayerStatisticsStorageSource(PlayerStatisticsStorage statistics)
    : DataSource<PlayerStatisticsStorage>(statistics);
