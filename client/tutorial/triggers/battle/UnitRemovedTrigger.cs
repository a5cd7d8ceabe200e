namespace Korvo.Tutorial;

using Korvo.Battle.Messenger;

/// <summary>Fires when the player removes a hero from the field.</summary>
[Unused]
public sealed class UnitRemovedTrigger : BattleSignalTrigger<BattleUnitTryRemoveSignal>;
