/*
 * Hands the DailyMissionsController it receives to DataSource, as a data root.
 */
namespace Korvo.UI;

using DailyMissions;

public sealed class DailyMissionsControllerSource(DailyMissionsController dailyMissionsController)
    : DataSource<DailyMissionsController>(dailyMissionsController);
