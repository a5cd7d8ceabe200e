namespace Korvo.Const;

/// <summary>The names of states, parameters and events in the characters' animations.</summary>
public static class AnimationConst
{
    [Unused]
    public const float MINI_GAME_HIT_DELAY = 0.5f;
    public const string STATE_PICK = "Pick";
    public const string STATE_PROFILE = "Profile";
    public const string SPEED_WALK = "WalkAnimationSpeed";
    public const string SPEED_ATTACK = "AttackAnimationSpeed";
    public const string SPEED_PUSH = "PushSpeed";
    public const string IDLE_OFFSET = "IdleOffset";
    public const string WALK_OFFSET = "WalkOffset";
    public const string EVENT_HIT = "AnimationHitSignal";
    public const string WOMAN_ANIMATION_OVERRIDE_NAME = "Female";

    /// <summary>The names of the animation overrides. The first one is empty, for no override.</summary>
    [Unused]
    public const string AnimationsOverride = ";Female;Slave;Inferior;Zombie;Skeleton";

    public static string GetAnimForWoman(bool isWoman) => isWoman ? WOMAN_ANIMATION_OVERRIDE_NAME : "";
}
