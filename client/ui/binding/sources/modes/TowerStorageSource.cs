namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "TowerStorage": the floors of the tower, and how many the player has cleared.</summary>
public sealed class TowerStorageSource(TowerStorage towerStorage) : DataSource<TowerStorage>(towerStorage);
