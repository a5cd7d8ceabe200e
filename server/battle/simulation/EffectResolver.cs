namespace Korvo.LocalServer;

/// <summary>
/// Applies the effects of perks, skills, spells and auras. The other parts of this class contain damage and healing,
/// and the effects that move units.
/// </summary>
sealed partial class EffectResolver(
    BattleTables tables,
    BattleGrid grid,
    Random random,
    FightOutcome outcome,
    string idPrefix
)
{
    int _lastId;

    /// <summary>All hits of the current step.</summary>
    public List<HitEvent> HitEvents { get; } = [];

    /// <summary>All healing is multiplied by this. Between players, it falls from 1 to 0 during the fight.</summary>
    public float HealingFactor = 1;

    /// <summary>Creates the id that all hits of an attack, a skill, a spell or an effect have in common.</summary>
    public string CreateId() => idPrefix + ++_lastId;

    /// <summary>Applies the effects of a spell to the units within its radius.</summary>
    /// <param name="spell">A unit that stands for the spell, on the cell where it lands.</param>
    public void ResolveSpell(BattleUnit spell, string castId)
    {
        HitEvents.Add(new(castId, spell.Fighter.Skill, spell, Target: null));
        var reached = new HashSet<BattleUnit>();
        foreach (var effect in spell.Fighter.Effects)
        foreach (var target in SelectTargets(spell, effect.Whom, spell))
        {
            if (!CanBeAffected(target))
                continue;
            reached.Add(target);
            ApplyEffect(effect, spell, target, new(castId, spell.Fighter.Skill));
        }
        spell.TargetsHit = reached.Count;
    }

    /// <summary>Applies a special rule of this round to the units.</summary>
    public void ApplyRoundModification(BattleModification modification)
    {
        var neutralFighter = new Fighter
        {
            Id = "",
            Style = new(),
            Health = 1,
        };
        // It belongs to no team, because the rules affect all teams alike.
        var neutralUnit = new BattleUnit(neutralFighter, BattleTeamEnum.NONE);
        foreach (var effect in modification.Effects)
        foreach (var target in SelectTargets(neutralUnit, effect.Whom, other: neutralUnit))
            ApplyEffect(effect, neutralUnit, target, cause: null);
    }

    /// <summary>
    /// Whether a unit should use its skill now. A skill for near enemies waits until there is one, unless it also
    /// affects those far away. A skill that heals waits until a unit needs it, even if it has other effects, too.
    /// </summary>
    public bool IsSkillUseful(BattleUnit unit)
    {
        var effects = unit.Fighter.Effects.FindAll(effect => effect.When == EffectTrigger.Skill);
        bool affectsAllFoes = effects.Exists(effect => effect.Whom == EffectTarget.Foes);
        return effects.TrueForAll(effect =>
            effect switch
            {
                { Whom: EffectTarget.FoesNear } => affectsAllFoes || SelectTargets(unit, effect.Whom, unit).Count > 0,
                { Does: EffectKind.Heal or EffectKind.Restore } => HealingFactor > 0
                    && SelectTargets(unit, effect.Whom, unit).Exists(NeedsHealing),
                _ => true,
            }
        );
    }

    /// <summary>Applies the effects of a skill that move its owner, when the skill's animation starts.</summary>
    public void StartSkillMovement(BattleUnit unit) =>
        TriggerEffects(
            unit,
            EffectTrigger.Skill,
            unit.Target ?? unit,
            cause: null,
            filter: effect => effect.Does.MovesOwner
        );

    /// <summary>
    /// Applies the other effects of a skill, at the end of its animation. <see cref="StartSkillMovement"/> has already
    /// applied those that move its owner.
    /// </summary>
    public void ApplySkill(Attack skill)
    {
        // An event without a target, so that the client shows the skill even if it hits nobody.
        HitEvents.Add(new(skill.Id, skill.Ability, skill.Owner, Target: null, skill.WindUpSteps));
        TriggerEffects(
            skill.Owner,
            EffectTrigger.Skill,
            skill.Target,
            cause: new(skill.Id, skill.Ability),
            filter: effect => !effect.Does.MovesOwner
        );
    }

    /// <summary>Advances the auras of a unit by one step. Some auras damage or heal the unit once a second.</summary>
    public void UpdateAuras(BattleUnit unit)
    {
        // Collects them first, because their effects can add auras to the unit and remove others.
        var dueAuras = unit.Auras.FindAll(aura => (aura.ElapsedSteps + 1) % Fight.StepsPerSecond == 0);
        foreach (var aura in dueAuras)
            if (CanBeAffected(unit))
                ApplyAura(aura, unit);

        foreach (var aura in unit.Auras)
        {
            aura.ElapsedSteps++;
            if (aura.StepsLeft != Aura.Endless)
                aura.StepsLeft--;
        }
        unit.Auras.RemoveAll(aura => aura.StepsLeft == 0);
    }

    /// <summary>
    /// Applies the damage or the healing of a second. Other kinds of auras work as long as they exist.
    /// </summary>
    void ApplyAura(Aura aura, BattleUnit unit)
    {
        if (aura.Kind == EffectKind.Burn)
        {
            string ability = aura.Visual?.Tick ?? Attack.HarmAbility;
            ApplyDamage(aura.Source, unit, damageFactor: aura.Amount, cause: new(CreateId(), ability));
        }
        else if (aura.Kind == EffectKind.Mend)
        {
            float fullHealth = unit.Fighter.Health;
            ApplyHealing(aura.Source, unit, aura.Amount * fullHealth);
        }
    }

    /// <param name="other">The unit that was hit or healed, or the attacker.</param>
    /// <param name="cause">
    /// The skill as part of which the client shows the effects; null to show them separately.
    /// </param>
    public void TriggerEffects(
        BattleUnit unit,
        EffectTrigger occasion,
        BattleUnit other,
        HitCause? cause = null,
        Predicate<PerkEffect>? filter = null
    )
    {
        for (int i = 0; i < unit.Fighter.Effects.Count; i++)
        {
            var effect = unit.Fighter.Effects[i];
            if (effect.When != occasion)
                continue;
            bool isExcluded = filter?.Invoke(effect) == false;
            if (isExcluded || !unit.IsAlive)
                continue;

            unit.TriggerCounts[i]++;
            if (unit.TriggerCounts[i] % effect.Every != 0)
                continue;

            foreach (var target in SelectTargets(unit, effect.Whom, other))
                if (CanBeAffected(target))
                    ApplyEffect(effect, unit, target, cause);
        }
    }

    void ApplyEffect(PerkEffect effect, BattleUnit unit, BattleUnit target, HitCause? cause)
    {
        switch (effect.Does)
        {
            case EffectKind.Damage:
                // For damage, the aura in the table is the ability that the client shows.
                ApplyDamage(unit, target, effect.Amount, cause ?? new(CreateId(), effect.Aura ?? Attack.HarmAbility));
                break;
            case EffectKind.Heal:
                ApplyHealing(unit, target, effect.Amount * unit.Fighter.Healing, cause);
                // A healing that follows another one would otherwise trigger itself again and again.
                if (effect.When == EffectTrigger.Skill)
                    TriggerEffects(unit, EffectTrigger.Healing, target);
                break;
            case EffectKind.Restore:
                ApplyHealing(unit, target, effect.Amount * target.Fighter.Health, cause);
                break;
            case EffectKind.Energize:
                target.Energy = Math.Max(target.Energy, effect.Amount * target.Fighter.SkillEnergy);
                break;
            case EffectKind.Hunt:
                unit.ForcedTarget = target;
                break;
            case EffectKind.Leap or EffectKind.Blink:
                JumpToTarget(effect, unit, target);
                break;
            case EffectKind.Push:
                PushBack(unit, target, (int)effect.Amount);
                break;
            case EffectKind.Pull:
                PullCloser(effect, unit, target);
                break;
            default:
                bool isRuleOfRound = unit.Team == BattleTeamEnum.NONE; // the neutral unit of ApplyRoundModification
                target.AddAura(
                    new(effect.Does, unit)
                    {
                        Amount = effect.Amount,
                        StepsLeft = effect.Seconds == 0 ? Aura.Endless : effect.Seconds * Fight.StepsPerSecond,
                        Visual = FindAuraVisual(effect),
                        EndsWithRound = isRuleOfRound,
                    }
                );
                break;
        }
    }

    /// <summary>The visual for an effect's aura. Effects from the start of the battle are not shown.</summary>
    BattleAura? FindAuraVisual(PerkEffect effect) =>
        effect.When == EffectTrigger.Start
            ? null
            : tables.Auras.Find(aura => effect.Aura == null ? aura.Kind == effect.Does : aura.Id == effect.Aura);

    List<BattleUnit> SelectTargets(BattleUnit unit, EffectTarget whom, BattleUnit other) =>
        EffectTargets.Select(grid, unit, whom, other);

    bool CanBeAffected(BattleUnit unit) => unit.IsAlive && outcome.Winner == BattleTeamEnum.NONE;
}
