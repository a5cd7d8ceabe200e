namespace DailyMissions;

/// <summary>The chain of battles that a citizen offers for a day.</summary>
public sealed class DailyMissionsController;
