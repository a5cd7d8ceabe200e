/*
 * Translates a unit type into the visual id with which UnitSpawnTester builds its entity;
 * EffectsStage creates a new instance for each choice.
 */
namespace Korvo.VfxTestInvironment;

using Korvo.Battle;
using Korvo.Protocol;

/// <summary>A unit of the effects scene, identified by its weapon.</summary>
public sealed class UnitInfo
{
    /// <summary>
    /// Needs an entry for each UnitType, because EffectsStage steps through them all and UnitVisual
    /// throws on a missing key.
    /// </summary>
    static readonly Dictionary<UnitType, string> Visuals = new()
    {
        [UnitType.Sword] = "Warrior_01",
        [UnitType.Hammer] = "Tank_01",
        [UnitType.Bow] = "Archer_01",
        [UnitType.Dagger] = "camp7_t1_assassin",
        [UnitType.Staff] = "camp4_lvl35_mage",
    };

    public UnitType UnitType;

    [Unused]
    public int AttackDelay;
    public GridPosition Position;

    [Unused]
    public int TeamId;

    public string UnitVisual => Visuals[UnitType];

    [Unused]
    public AttackType AttackType => UnitType is UnitType.Bow or UnitType.Staff ? AttackType.Ranged : AttackType.Melee;
}
