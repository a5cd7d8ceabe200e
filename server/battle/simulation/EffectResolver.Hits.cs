namespace Korvo.LocalServer;

// Damage and healing. Everything is recorded as a HitEvent for the client.
sealed partial class EffectResolver
{
    /// <summary>Targets from this squared distance on are treated as far away.</summary>
    const int FarSquaredDistance = 9;

    /// <summary>How many steps the model of a dead unit needs to fall to the ground.</summary>
    const int FallSteps = 6;

    const float WoundedHealthRatio = 1 / 3f;

    /// <summary>Healers heal units that have less than this share of their health.</summary>
    const float HealBelowRatio = 0.8f;

    public void ResolveAttack(Attack attack)
    {
        var owner = attack.Owner;
        var target = attack.Target;
        if (!CanBeAffected(target))
            return;
        if (attack.IsHealing)
        {
            HitEvents.Add(CreateHitEvent(attack) with { Heal = RestoreHealth(target, owner.Fighter.Healing) });
            TriggerEffects(owner, EffectTrigger.Healing, target);
            return;
        }

        // An attack out of reach does not use up the aura.
        bool isDodged =
            attack.IsOutOfReach || target.ConsumeAura(EffectKind.Foresee) > 0 || RollChance(target.Fighter.Style.Dodge);
        if (isDodged)
            HitEvents.Add(CreateHitEvent(attack) with { IsDodged = true });
        else
            HitTarget(attack);
    }

    /// <summary>Heals a unit. Without a cause, the client shows the healing as regeneration.</summary>
    public void ApplyHealing(BattleUnit source, BattleUnit target, float amount, HitCause? cause = null)
    {
        if (!target.IsAlive || target.HealthRatio >= 1 || HealingFactor == 0)
            return;
        var (id, ability) = cause ?? new HitCause(CreateId(), Attack.RegenerationAbility);
        HitEvents.Add(new(id, ability, source, target) { Heal = RestoreHealth(target, amount) });
    }

    void HitTarget(Attack attack)
    {
        var owner = attack.Owner;
        var target = attack.Target;
        bool isCritical = RollCritical(owner, target);
        int damage = RollDamage(owner, target, isCritical);
        HitEvents.Add(CreateHitEvent(attack) with { Damage = damage, IsCritical = isCritical });
        ReduceHealth(owner, target, damage);

        if (owner.HasAura(EffectKind.Bless))
            ApplyHealing(owner, owner, damage * owner.GetAuraAmount(EffectKind.Bless));
        // Of several shots that were fired with the skill, only the first to arrive has its effects.
        if (attack.IsSkill && owner.IsSkillCharged)
        {
            TriggerEffects(owner, EffectTrigger.SkillHit, target, new(attack.Id, attack.Ability));
            owner.IsSkillCharged = false;
        }
        TriggerEffects(owner, EffectTrigger.Hit, target);
        if (isCritical)
            TriggerEffects(owner, EffectTrigger.Critical, target);
        // If the target is dead now, this triggers nothing.
        TriggerEffects(target, EffectTrigger.Struck, owner);
        CheckWounded(target);
    }

    bool RollCritical(BattleUnit owner, BattleUnit target)
    {
        bool isFarAway = BattleGrid.SquaredDistance(owner, target) >= FarSquaredDistance;
        float bonus = isFarAway ? owner.GetAuraAmount(EffectKind.Sharpen) : 0;
        return owner.ConsumeAura(EffectKind.Aim) > 0 || RollChance(owner.Fighter.Critical + bonus);
    }

    /// <summary>Calculates the damage of an attack, and uses up the auras that work for a single attack.</summary>
    int RollDamage(BattleUnit owner, BattleUnit target, bool isCritical)
    {
        float force = float.Lerp(owner.Fighter.DamageMin, owner.Fighter.DamageMax, random.NextSingle());
        if (isCritical)
            force *= tables.Critical;
        float piercing = Math.Max(owner.Fighter.Piercing, owner.ConsumeAura(EffectKind.Pierce));
        force *= 1 - target.ConsumeAura(EffectKind.Ward);
        return GetDamage(owner, target, force, piercing);
    }

    /// <summary>Damages a unit by a multiple of the source's average damage.</summary>
    void ApplyDamage(BattleUnit source, BattleUnit target, float damageFactor, HitCause cause)
    {
        float force = damageFactor * (source.Fighter.DamageMin + source.Fighter.DamageMax) / 2;
        int damage = GetDamage(source, target, force, source.Fighter.Piercing);
        HitEvents.Add(new(cause.Id, cause.Ability, source, target) { Damage = damage });
        ReduceHealth(source, target, damage);
        CheckWounded(target);
    }

    /// <summary>The damage of a hit with this force. It can be more than the health that is left.</summary>
    int GetDamage(BattleUnit source, BattleUnit target, float force, float piercing)
    {
        float armour = Math.Max(0, target.Fighter.Armour * (1 - piercing));
        float unarmoured = tables.HalvingArmour / (tables.HalvingArmour + armour);
        force *= source.RageFactor * source.RageFactor / target.RageFactor; // Squared, so that no fight lasts for ever.
        force *=
            unarmoured * (1 - target.GetAuraAmount(EffectKind.Guard)) * (1 - target.GetAuraAmount(EffectKind.Shelter));
        if (source.Fighter.HasAdvantageOver(target.Fighter))
            force *= tables.Advantage;
        return force <= 0 ? 0 : Math.Max(1, (int)MathF.Round(force));
    }

    void ReduceHealth(BattleUnit source, BattleUnit target, int damage)
    {
        int lost = Math.Min(damage, target.Health);
        target.Health -= lost;
        target.DamageTaken += lost;
        source.DamageDealt += lost;
        if (!target.IsAlive)
            OnAllHealthLost(target);
    }

    /// <summary>Called when a unit has lost all its health. It revives, loses a skin, or dies.</summary>
    void OnAllHealthLost(BattleUnit unit)
    {
        float revivedRatio = unit.ConsumeAura(EffectKind.Rekindle); // 0 without this aura.
        unit.Health = (int)MathF.Ceiling(revivedRatio * unit.Fighter.Health);
        if (unit.IsAlive)
            return;

        if (unit.Fighter.HasManySkins)
            BurstSkin(unit);
        else
            StartFalling(unit);
    }

    void BurstSkin(BattleUnit unit)
    {
        unit.Health = unit.Fighter.Health;
        unit.WasWounded = false;
        unit.BurstSkinCount++;
        TriggerEffects(unit, EffectTrigger.Burst, unit);
    }

    void StartFalling(BattleUnit unit)
    {
        unit.EndActions();
        unit.FallStepsLeft = FallSteps;
        outcome.CheckDefeat(unit.Team);
    }

    void CheckWounded(BattleUnit unit)
    {
        if (unit.WasWounded || unit.HealthRatio >= WoundedHealthRatio)
            return;
        unit.WasWounded = true;
        TriggerEffects(unit, EffectTrigger.Wounded, unit);
    }

    int RestoreHealth(BattleUnit target, float amount)
    {
        if (HealingFactor == 0)
            return 0; // Healing has ended while the healer was at work.
        int missingHealth = target.Fighter.Health - target.Health;
        int healed = Math.Min(Math.Max(1, (int)MathF.Round(amount * HealingFactor)), missingHealth);
        target.Health += healed;
        return healed;
    }

    public static bool NeedsHealing(BattleUnit unit) => unit.HealthRatio < HealBelowRatio;

    bool RollChance(float percent) => random.NextSingle() * 100 < percent;

    static HitEvent CreateHitEvent(Attack attack) =>
        new(attack.Id, attack.Ability, attack.Owner, attack.Target, attack.WindUpSteps);
}
