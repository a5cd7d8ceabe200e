namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The unit's health has been read anew.</summary>
public sealed class OwnUnitHealthRefreshedSignal : IUnitSignal;
