namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The unit's bars may be seen again.</summary>
public sealed class OwnUnitShowIndicator : IUnitSignal;
