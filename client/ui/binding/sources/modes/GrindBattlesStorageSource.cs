namespace Korvo.UI;

using Korvo.GrindBattles;

/// <summary>"GrindBattlesStorage": expeditions.</summary>
public sealed class GrindBattlesStorageSource(GrindBattlesStorage grindBattlesStorage)
    : DataSource<GrindBattlesStorage>(grindBattlesStorage);
