/*
 * Holds the strings that callers can pass to a unit animator's SetTrigger, which resets the other
 * triggers before it sets the new one.
 */
namespace Korvo.Battle;

/// <summary>The triggers of a unit's animator.</summary>
public static class UnitAnimationState
{
    public const string IDLE = "Idle";
    public const string WALK = "Walk";
    public const string DEATH = "Death";
    public const string STUN = "Stun";

    [Unused]
    public const string FIRE = "Fire";
    public const string JUMP = "Jump";
    public const string JUMP_FINISHED = "JumpFinished";
    public const string PUSH = "Push";
    public const string VICTORY = "Victory";
    public const string PULL_FINISH = "Pull_Finish";
    /// <summary>
    /// The text differs from the constant's name, so search for both.
    /// </summary>
    public const string TAUNT = "steadfastness";
    public const string TAUNT_START = "crossbow_shield_start";
}
