namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Engine;

/// <summary>All that is needed to show an attack.</summary>
public sealed class AttackData
{
    public string SpellVisualId;
    public string AuraVisualId;

    /// <summary>Null for a spell.</summary>
    public IBattleUnit Attacker;

    public IAttackTarget MainTarget;

    /// <summary>Filled only for attacks that came without a cast.</summary>
    public List<IAttackTarget> Targets = [];

    public string Animation = "";

    /// <summary>Seconds from the start of the animation to its hit.</summary>
    public float AnimationDelay;

    /// <summary>Seconds from the start of the animation until the attacker may do something else.</summary>
    public float AdditionalAnimationDelay;

    public ContentReference[] CastEffects = [];
    public ContentReference[] DamageEffects = [];
    public Vector3 EffectPositionStart;
    public Vector3 EffectPositionEnd;
    public float EffectRadius;

    /// <summary>In steps of the server.</summary>
    public int CastTime;

    /// <summary>All hits of the attack so far.</summary>
    public List<AttackInfo> TargetsAttackInfo = [];

    public string PrestartTrigger = "";
}
