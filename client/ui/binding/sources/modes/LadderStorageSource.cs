namespace Korvo.UI;

using Korvo.Game.Ladder;

/// <summary>The data root "LadderStorage": the PvP ladder, with its season and the player's rank.</summary>
public sealed class LadderStorageSource(LadderStorage ladderStorage) : DataSource<LadderStorage>(ladderStorage);
