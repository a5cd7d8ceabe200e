namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>The battle is decided.</summary>
public sealed class BattleResultTrigger : BattleSignalTrigger<BattleEndSignal>;
