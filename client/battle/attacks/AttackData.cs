namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

public sealed class AttackData
{
    public string SpellVisualId;
    public string AuraVisualId;

    /// <summary>Null for a spell.</summary>
    public IBattleUnit Attacker;

    public IAttackTarget MainTarget;

    /// <summary>The targets of an attack that was created without a cast; empty for all others.</summary>
    public List<IAttackTarget> Targets = [];

    public string Animation = "";

    /// <summary>Seconds from the start of the animation to its hit.</summary>
    public float AnimationDelay;

    /// <summary>Seconds from the start of the animation until the attacker can start another action.</summary>
    public float AdditionalAnimationDelay;

    public ContentReference[] CastEffects = [];
    public ContentReference[] DamageEffects = [];
    public Vector3 EffectPositionStart;
    public Vector3 EffectPositionEnd;
    public float EffectRadius;

    /// <summary>The length of the cast, in server steps.</summary>
    public int CastTime;

    /// <summary>The hits of the attack so far, on all targets.</summary>
    public List<AttackInfo> TargetsAttackInfo = [];

    public string PrestartTrigger = "";
}
