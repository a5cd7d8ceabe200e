/*
 * Numbers the types from 0 without gaps, because EffectsStage casts an index to them.
 */
namespace Korvo.VfxTestInvironment;

public enum UnitType
{
    Sword = 0,
    Bow = 1,
    Dagger = 2,
    Hammer = 3,
    Staff = 4,
}
