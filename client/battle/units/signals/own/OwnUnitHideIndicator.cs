namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Asks to hide the unit's bars, because they would reveal where it is.</summary>
public sealed class OwnUnitHideIndicator : IUnitSignal;
