/*
 * Satisfies the weapon interface with empty methods, so attack code can call it without any
 * effect; AnimationOptions starts empty rather than null.
 */
namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Battle.Weapon;

/// <summary>A weapon without animations or effects.</summary>
public sealed class WeaponMock : IWeapon
{
    public AnimationOptions[] AnimationOptions { get; set; } = [];

    public void StartCast(AttackContainer attackData) { }

    public void Fire() { }

    public void ShotItself() { }

    public void InstantHit() { }

    public void CompleteAttack() { }
}
