/*
 * Numbers a unit's states as single values, not combinable flags.
 */
namespace Korvo.Battle;

public enum UnitState
{
    none = 0,
    idle = 1,
    walk = 2,
    attack = 3,
    die = 4,
    del = 5,
    push = 6,
}
