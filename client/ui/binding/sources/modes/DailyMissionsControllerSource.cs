namespace Korvo.UI;

using DailyMissions;

/// <summary>"DailyMissionsController"</summary>
public sealed class DailyMissionsControllerSource(DailyMissionsController dailyMissionsController)
    : DataSource<DailyMissionsController>(dailyMissionsController);
