namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>The player takes a hero from the field.</summary>
[Unused]
public sealed class UnitRemovedTrigger : BattleSignalTrigger<BattleUnitTryRemoveSignal>;
