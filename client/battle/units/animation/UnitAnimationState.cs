namespace Korvo.Battle;

/// <summary>The triggers that every fighter's animator knows.</summary>
public static class UnitAnimationState
{
    public const string IDLE = "Idle",
        WALK = "Walk",
        DEATH = "Death",
        STUN = "Stun",
        FIRE = "Fire",
        JUMP = "Jump",
        JUMP_FINISHED = "JumpFinished";
    public const string PUSH = "Push",
        VICTORY = "Victory",
        PULL_FINISH = "Pull_Finish",
        TAUNT = "steadfastness",
        TAUNT_START = "crossbow_shield_start";
}
