namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The unit's bars must not give it away.</summary>
public sealed class OwnUnitHideIndicator : IUnitSignal;
