/*
 * Announces a unit's removal, passing the unit object itself, not its id.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Battle.BattleUnit;

public sealed class BattleUnitRemovedSignal(IBattleUnit battleUnit) : IBattleSignal
{
    public readonly IBattleUnit BattleUnit = battleUnit;
}
