/*
 * Announces a unit's death with its death effects; the array is the sender's own instance, not a
 * copy.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Battle.BattleUnit;
using Korvo.Engine;

public sealed class BattleUnitDiedSignal(IBattleUnit battleUnit, ContentReference[] deathEffects) : IBattleSignal
{
    public readonly IBattleUnit BattleUnit = battleUnit;
    public readonly ContentReference[] DeathEffects = deathEffects;
}
