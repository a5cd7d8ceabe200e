namespace Korvo.UI;

using Korvo.Game.PlayerStatistics;

/// <summary>"PlayerStatisticsStorage"</summary>
public sealed class PlayerStatisticsStorageSource(PlayerStatisticsStorage statistics)
    : DataSource<PlayerStatisticsStorage>(statistics);
