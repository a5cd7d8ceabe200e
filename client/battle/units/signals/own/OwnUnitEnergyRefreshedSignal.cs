/*
 * Carries no value, so a handler must read the energy elsewhere.
 */
namespace Korvo.Battle.BattleUnit.Messenger;

public sealed class OwnUnitEnergyRefreshedSignal : IUnitSignal;
