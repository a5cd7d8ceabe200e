namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>An attack or spell, from the start of its cast to its last hit. Either config can be null.</summary>
/// <remarks>
/// <para>
/// The <see cref="AttacksModel"/> creates an attack when its cast begins (<see cref="AddCastData"/>), and adds the hits
/// when the server reports them (<see cref="AddFire"/>). An attack without a cast gets everything with its hits
/// (<see cref="AddCastWithFire"/>).
/// </para>
/// <para>Two settings of an ability select when the effects of its hits appear:</para>
/// <code>
/// CastOnEachTarget and DontShowFxIfNoDamage  with the damage number of each hit
/// only CastOnEachTarget                      once for the whole attack, and once for each target
/// neither                                    once for the whole attack
/// </code>
/// </remarks>
public sealed class AttackContainer(
    string id,
    string ownerId,
    AbilityConfig abilityConfig,
    AuraConfig auraConfig,
    UnitsInBattle units,
    IGridManager gridManager
)
{
    /// <summary>Seconds from the start of the animation to its hit, if the ability does not define them.</summary>
    const float DefaultAnimationDelay = 0.15f;

    readonly IBattleUnit _attacker = units.GetUnitById(ownerId);

    public string Id => id;

    public AttackData AttackData { get; } = new();

    /// <summary>The server steps until the end of the cast; 0 when it has ended.</summary>
    public SpecialReactiveProperty<int> RemainCastTime { get; } = new();

    /// <summary>The length of the cast, in server steps.</summary>
    public int CastTime => AttackData.CastTime;

    public bool IsCasted => RemainCastTime.Value == 0;

    [Unused]
    public int AnimationStartAttacksRemain => 0;

    public bool IsInstant => abilityConfig is { IsInstant: true };

    public bool IsRotateOnCast => abilityConfig?.IsRotateToTargetOnCast ?? true;

    public bool IsPassiveAbility => abilityConfig is { IsPassiveAbility: true };

    /// <summary>
    /// Whether it is too late to show the shot, because the snapshots with the cast were skipped. Only handlers of
    /// <see cref="Messenger.AddCastSignal"/> can ask this: later, every attack has been cast.
    /// </summary>
    public bool IsAlreadyShot => IsCasted && CastTime > 0 && abilityConfig?.ProjectileFX != null;

    /// <summary>Whether no unit attacks: the player casts a spell, or a rule of the round has an effect.</summary>
    public bool IsSpell => AttackData.Attacker == null;

    bool AreEffectsShownWithDamage => abilityConfig is { DontShowFxIfNoDamage: true };

    /// <summary>The effects that appear once for the whole attack; null if there are none.</summary>
    ContentReference[] EffectsOfAttack =>
        auraConfig?.DamageFXs ?? (AreEffectsShownWithDamage ? null : abilityConfig?.DamageFXs);

    /// <summary>The effects that appear for each hit; null if there are none.</summary>
    ContentReference[] EffectsOfHit => abilityConfig is { CastOnEachTarget: true } ? abilityConfig.DamageFXs : null;

    public void AddCastData(BattleCastModel cast)
    {
        SetCastData(cast.visualId, cast.targetId, cast.castUpdates);
        // Effects follow the units by their ids. These positions are only used if a unit no longer exists.
        var attackerPosition = _attacker?.Position ?? default;
        AttackData.EffectPositionStart = attackerPosition;
        AttackData.EffectPositionEnd = attackerPosition;
        RemainCastTime.Value = cast.remainCastUpdates;
    }

    /// <summary>Sets the data from the first hit, because the cast of this attack was in no snapshot.</summary>
    public void AddCastWithFire(BattleFireModel fire)
    {
        SetCastData(fire.spellVisualId, fire.targetId, fire.castUpdates);
        var data = AttackData;
        data.AuraVisualId = fire.auraVisualId;
        data.EffectRadius = fire.scale;
        foreach (var entry in fire.dmgs ?? [])
            if (units.GetUnitById(entry.Target) is { } target)
                data.Targets.Add(target);

        // An attack leads from the attacker to its target. A spell has no attacker, and lands on a cell.
        Vector3? landingPoint = fire.pos is { } cell ? gridManager.GetCellWorldPosition(cell) : null;
        data.EffectPositionStart = _attacker?.Position ?? landingPoint ?? default;
        data.EffectPositionEnd = landingPoint ?? data.MainTarget?.Position ?? data.EffectPositionStart;
        AddFire(fire);
    }

    public void AddFire(BattleFireModel fire)
    {
        if (units.GetUnitById(fire.targetId) is not { } mainTarget)
            return; // Nobody was hit. Otherwise, this is the first unit that was hit. Dead units still exist.

        // The effect of a hit can start at the previous target, such as a flash that jumps from unit to unit.
        IAttackTarget previousTarget = null;
        foreach (var entry in fire.dmgs ?? [])
        {
            var target = units.GetUnitById(entry.Target) ?? mainTarget;
            AttackData.TargetsAttackInfo.Add(CreateHit(target, previousTarget, entry));
            previousTarget = target;
        }
    }

    AttackInfo CreateHit(IBattleUnit target, IAttackTarget previousTarget, BattleAttackTarget entry) =>
        new()
        {
            Attacker = AttackData.Attacker,
            AttackType = AttackData.Animation switch
            {
                "melee" => AttackType.Melee,
                "range" => AttackType.Ranged,
                _ => AttackType.Effect,
            },
            Target = target,
            PreviousTarget = previousTarget,
            TargetPosition = target.Position,
            Damage = entry.Damage + entry.DamageMagic,
            DamageType = entry.DamageMagic > 0 ? DmgType.Magic : DmgType.Normal,
            IsCrit = entry.IsCrit,
            IsDodge = entry.IsDodge,
            Heal = entry.Heal,
            Effects = EffectsOfHit,
            IsNeedToShowFx = AreEffectsShownWithDamage,
            IsShowBlood = abilityConfig?.IsShowBlood ?? auraConfig?.IsShowBlood ?? true,
            SharedState = new(), // For all copies of this hit.
        };

    /// <summary>Must run before the first hit is added, because the hits copy some of this data.</summary>
    void SetCastData(string visualId, string targetId, int castUpdates)
    {
        var data = AttackData;
        data.SpellVisualId = visualId;
        data.Attacker = _attacker;
        data.MainTarget = units.GetUnitById(targetId);
        data.CastTime = castUpdates;
        data.DamageEffects = EffectsOfAttack;
        data.AnimationDelay = DefaultAnimationDelay;

        if (abilityConfig is not { } ability)
            return;

        // The configuration contains a delay for each animation, or none at all.
        int chosen = GetAnimationId();
        if (ability.Animations.Length > 0)
            data.Animation = ability.Animations[chosen];
        if (ability.AnimationDelay.Length > 0)
            data.AnimationDelay = ability.AnimationDelay[chosen];
        if (ability.AdditionalDelay.Length > 0)
            data.AdditionalAnimationDelay = ability.AdditionalDelay[chosen];
        data.PrestartTrigger = ability.PrestartTrigger ?? "";
        data.CastEffects = ability.CastFX;
    }

    /// <summary>
    /// The index of the animation to play: the one that follows the attacker's last animation in a combo, or else a
    /// random one.
    /// </summary>
    int GetAnimationId()
    {
        if (_attacker == null || abilityConfig.Animations.Length == 0)
            return 0;

        string last = _attacker.LastAttackAnimation;
        var combo = string.IsNullOrEmpty(last)
            ? null
            : Array.Find(abilityConfig.AnimationComboSettings, x => x.TransitionFrom == last);
        int next = combo == null ? -1 : Array.IndexOf(abilityConfig.Animations, combo.TransitionTo);
        return next >= 0 ? next : Tools.Random.Range(0, abilityConfig.Animations.Length);
    }
}
