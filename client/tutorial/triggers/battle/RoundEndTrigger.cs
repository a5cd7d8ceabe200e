namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>Fires when a round has ended.</summary>
[Unused]
public sealed class RoundEndTrigger : BattleSignalTrigger<RoundEndSignal>;
