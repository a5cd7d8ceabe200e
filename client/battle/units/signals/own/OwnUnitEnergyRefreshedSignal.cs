namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>The unit's energy has been read anew.</summary>
public sealed class OwnUnitEnergyRefreshedSignal : IUnitSignal;
