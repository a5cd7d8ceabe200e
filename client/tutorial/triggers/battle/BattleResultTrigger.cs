namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>The battle is decided.</summary>
[Unused]
public sealed class BattleResultTrigger : BattleSignalTrigger<BattleEndSignal>;
