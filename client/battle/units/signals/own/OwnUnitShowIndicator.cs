namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Asks to show the unit's bars again.</summary>
public sealed class OwnUnitShowIndicator : IUnitSignal;
