namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>A round is over.</summary>
[Unused]
public sealed class RoundEndTrigger : BattleSignalTrigger<RoundEndSignal>;
