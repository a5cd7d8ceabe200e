namespace Korvo.Battle.Weapon;

using System.Numerics;

/// <summary>Shows the effects of a unit's attacks, one attack at a time.</summary>
public interface IWeapon
{
    [Unused]
    AnimationOptions[] AnimationOptions { get; }

    /// <summary>Shows the effects of the cast. Called when the animation of the attack begins.</summary>
    void StartCast(AttackContainer attackData);

    /// <summary>
    /// Shows the effects of the attack as a whole. Called right after <see cref="StartCast"/>, and not by a fire of the
    /// server, which is the hit.
    /// </summary>
    void Fire();

    /// <summary>Shows the effects of the attack's single hits. Called when the server hits.</summary>
    void ShotItself();
}

public sealed class AnimationOptions
{
    [Unused]
    public string AnimationName;
    public int AnimationStartAttacksRemain = -1;
    public bool ChangeAttackSpeed = true;

    [Unused]
    public Vector3 RotationOffset;
}
