namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>What a battle's scene says about its rounds.</summary>
public sealed class RoundsData : Component
{
    /// <summary>Seconds until the camera sets out for the arena, and that it needs to get there.</summary>
    public float BattleStartTime = 1, TweenToFirstPrepare = 1;
}
