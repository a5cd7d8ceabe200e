namespace Korvo.UI;

using Korvo.GrindBattles;

/// <summary>The data root "GrindBattlesStorage": the player's expedition.</summary>
public sealed class GrindBattlesStorageSource(GrindBattlesStorage grindBattlesStorage)
    : DataSource<GrindBattlesStorage>(grindBattlesStorage);
