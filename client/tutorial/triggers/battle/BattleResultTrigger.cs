namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>Fires when a battle has been won or lost.</summary>
[Unused]
public sealed class BattleResultTrigger : BattleSignalTrigger<BattleEndSignal>;
