/*
 * Names the attachment points by strings that have to match the names in the character models
 * exactly, including their case, because the compiler can't check them against a model.
 */
namespace Korvo.Const;

/// <summary>The names of the points on character models to which objects are attached.</summary>
public static class UnitsBonesName
{
    public const string PROJECTILE_START_POINT = "ProjectileStartPoint";

    // ---- unused ----

    public const string TOP_POINT_NAME = "TopPoint";
    public const string ATTACK_POINT_NAME = "AttackPoint";
    public const string RIGHT_HAND_POINT_NAME = "RightHandWeapon";
    public const string LEFT_HAND_POINT_NAME = "LeftHandWeapon";
    public const string SHIELD_POINT_NAME = "Shield";
    public const string ROOT_POINT_NAME = "Root";
    /// <summary>
    /// The side comes after "Wrist" here but before "Hand" in "RightHandWeapon", so a name can't be
    /// built by one pattern for both.
    /// </summary>
    public const string RIGHT_WRIST = "WristRight";
    public const string LEFT_WRIST = "WristLeft";
    public const string RIGHT_WRIST_WEAPON = "WristRightWeapon";
    public const string LEFT_WRIST_WEAPON = "WristLeftWeapon";
    /// <summary>
    /// Has no side in its name, and is a different point from "Shield".
    /// </summary>
    public const string WRIST_SHIELD = "WristShield";
}
