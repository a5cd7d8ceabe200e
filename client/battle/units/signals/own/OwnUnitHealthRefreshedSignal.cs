/*
 * Carries no value, so a handler must read the health elsewhere.
 */
namespace Korvo.Battle.BattleUnit.Messenger;

public sealed class OwnUnitHealthRefreshedSignal : IUnitSignal;
