namespace Korvo.UI;

using Korvo.Game.Replay;

/// <summary>"ReplayList": battles that can be watched again.</summary>
public sealed class ReplayListSource(ReplayList replayList) : DataSource<ReplayList>(replayList);
