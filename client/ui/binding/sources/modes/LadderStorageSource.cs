namespace Korvo.UI;

using Korvo.Game.Ladder;

/// <summary>"LadderStorage": the ladder of players who fight each other.</summary>
public sealed class LadderStorageSource(LadderStorage ladderStorage) : DataSource<LadderStorage>(ladderStorage);
