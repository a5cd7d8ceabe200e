namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"TowerStorage": the floors of the tower.</summary>
public sealed class TowerStorageSource(TowerStorage towerStorage) : DataSource<TowerStorage>(towerStorage);
