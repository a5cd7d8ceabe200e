namespace Korvo.UI;

using Korvo.Game.Replay;

/// <summary>The data root "ReplayList": the battles that the player can watch again.</summary>
public sealed class ReplayListSource(ReplayList replayList) : DataSource<ReplayList>(replayList);
