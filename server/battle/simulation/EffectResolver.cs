namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>Applies attacks, perks and auras. Records all damage and healing as <see cref="HitEvent"/>s.</summary>
sealed class EffectResolver(BattleTables tables, BattleGrid grid, Random random, string idPrefix)
{
    /// <summary>The squared distance of units on neighbouring cells, including diagonal neighbours.</summary>
    const int AdjacentDistance = 2;

    /// <summary>Enemies up to this squared distance are treated as near.</summary>
    const int NearDistance = 5;

    /// <summary>Targets from this squared distance on are treated as far away.</summary>
    const int FarDistance = 9;

    /// <summary>How many steps the model of a dead unit needs to fall to the ground.</summary>
    const int FallSteps = 6;

    const float WoundedHealthRatio = 1 / 3f;

    /// <summary>Healers heal units that have less than this share of their health.</summary>
    const float HealBelowRatio = 0.8f;

    /// <summary>How many steps a leap takes in the client.</summary>
    const int LeapSteps = 9;

    /// <summary>How many steps a teleported unit is invisible in the client.</summary>
    const int BlinkSteps = 4;

    /// <summary>How many steps a pushed or pulled unit needs to its new cell in the client.</summary>
    const int ThrowSteps = 5;

    int _lastId;

    /// <summary>All hits of the current step.</summary>
    public List<HitEvent> HitEvents { get; } = [];

    public BattleTeamEnum Winner { get; private set; }

    /// <summary>All healing is multiplied by this. Between players, it falls from 1 to 0 during the fight.</summary>
    public float HealingFactor = 1;

    public string CreateId() => idPrefix + ++_lastId;

    public void SetWinner(bool hasTeamOneWon)
    {
        if (Winner == BattleTeamEnum.NONE)
            Winner = hasTeamOneWon ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO;
    }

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

    /// <summary>Applies the effects of a spell to the units within its radius.</summary>
    /// <param name="spell">A unit that stands for the spell, on the cell where it lands.</param>
    public void ResolveSpell(BattleUnit spell, string castId)
    {
        HitEvents.Add(new(castId, spell.Fighter.Skill, spell, Target: null));
        var reached = new HashSet<BattleUnit>();
        foreach (var effect in spell.Fighter.Effects)
        foreach (var target in SelectTargets(spell, effect.Whom, spell).Where(CanBeAffected).ToList())
        {
            reached.Add(target);
            ApplyEffect(effect, spell, target, (castId, spell.Fighter.Skill));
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
        // It belongs to no side, and the rules affect both sides alike.
        var neutralUnit = new BattleUnit(neutralFighter, BattleTeamEnum.NONE);
        foreach (var effect in modification.Effects)
        foreach (var target in SelectTargets(neutralUnit, effect.Whom, other: neutralUnit).ToList())
            ApplyEffect(effect, neutralUnit, target, cause: null);
    }

    /// <summary>
    /// True if the unit should save its skill for later. A skill for near enemies waits until there is one, unless it
    /// also affects those far away. Healing waits until a unit needs it.
    /// </summary>
    public bool WouldWasteSkill(BattleUnit unit)
    {
        var effects = unit.Fighter.Effects;
        bool affectsAllFoes = effects.Exists(effect =>
            effect is { When: EffectTrigger.Skill, Whom: EffectTarget.Foes }
        );
        return effects.Exists(effect =>
            effect switch
            {
                { When: not EffectTrigger.Skill } => false,
                { Whom: EffectTarget.FoesNear } => !affectsAllFoes && !SelectTargets(unit, effect.Whom, unit).Any(),
                { Does: EffectKind.Heal } => HealingFactor == 0
                    || !SelectTargets(unit, effect.Whom, unit).Any(NeedsHealing),
                _ => false,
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
            cause: (skill.Id, skill.Ability),
            filter: effect => !effect.Does.MovesOwner
        );
    }

    /// <summary>Advances the auras of a unit by one step. Some auras damage or heal the unit once a second.</summary>
    public void UpdateAuras(BattleUnit unit)
    {
        // Uses an index, because an aura that takes effect here may add another one to the list.
        for (int i = 0; i < unit.Auras.Count; i++)
        {
            var aura = unit.Auras[i];
            aura.ElapsedSteps++;
            if (aura.ElapsedSteps % Fight.StepsPerSecond != 0 || !CanBeAffected(unit))
                continue;

            if (aura.Kind == EffectKind.Burn)
            {
                string ability = aura.Visual?.Tick ?? Attack.HarmAbility;
                ApplyDamage(aura.Source, unit, damageFactor: aura.Amount, cause: (CreateId(), ability));
            }
            else if (aura.Kind == EffectKind.Mend)
            {
                float fullHealth = unit.Fighter.Health;
                ApplyHealing(aura.Source, unit, aura.Amount * fullHealth);
            }
        }

        foreach (var aura in unit.Auras)
            if (aura.StepsLeft != Aura.Endless)
                aura.StepsLeft--;
        unit.Auras.RemoveAll(aura => aura.StepsLeft == 0);
    }

    /// <param name="other">The unit that was hit or healed, or the attacker.</param>
    /// <param name="cause">
    /// The id and ability of the skill as part of which the client shows the effects; null to show them separately.
    /// </param>
    public void TriggerEffects(
        BattleUnit unit,
        EffectTrigger occasion,
        BattleUnit other,
        (string Id, string Ability)? cause = null,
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

            foreach (var target in SelectTargets(unit, effect.Whom, other).ToList())
                if (CanBeAffected(target))
                    ApplyEffect(effect, unit, target, cause);
        }
    }

    /// <summary>Heals a unit. Without a cause, the client shows the healing as regeneration.</summary>
    public void ApplyHealing(
        BattleUnit source,
        BattleUnit target,
        float amount,
        (string Id, string Ability)? cause = null
    )
    {
        if (!target.IsAlive || target.HealthRatio >= 1 || HealingFactor == 0)
            return;
        var (id, ability) = cause ?? (CreateId(), Attack.RegenerationAbility);
        HitEvents.Add(new(id, ability, source, target) { Heal = RestoreHealth(target, amount) });
    }

    void HitTarget(Attack attack)
    {
        var owner = attack.Owner;
        var target = attack.Target;
        bool isFarAway = BattleGrid.SquaredDistance(owner, target) >= FarDistance;
        float criticalBonus = isFarAway ? owner.GetAuraAmount(EffectKind.Sharpen) : 0;
        bool isCritical = owner.ConsumeAura(EffectKind.Aim) > 0 || RollChance(owner.Fighter.Critical + criticalBonus);
        float force = float.Lerp(owner.Fighter.DamageMin, owner.Fighter.DamageMax, random.NextSingle());
        if (isCritical)
            force *= tables.Critical;
        float piercing = Math.Max(owner.Fighter.Piercing, owner.ConsumeAura(EffectKind.Pierce));
        force *= 1 - target.ConsumeAura(EffectKind.Ward);
        int damage = ReduceHealth(owner, target, force, piercing);
        HitEvents.Add(CreateHitEvent(attack) with { Damage = damage, IsCritical = isCritical });

        if (owner.HasAura(EffectKind.Bless))
            ApplyHealing(owner, owner, damage * owner.GetAuraAmount(EffectKind.Bless));
        // Of several shots that were fired with the skill, only the first to arrive has its effects.
        if (attack.IsSkill && owner.IsSkillCharged)
        {
            TriggerEffects(owner, EffectTrigger.SkillHit, target, (attack.Id, attack.Ability));
            owner.IsSkillCharged = false;
        }
        TriggerEffects(owner, EffectTrigger.Hit, target);
        if (isCritical)
            TriggerEffects(owner, EffectTrigger.Critical, target);
        TriggerEffects(target, EffectTrigger.Struck, owner);
        CheckWounded(target);
    }

    /// <summary>Damages a unit by a multiple of the source's average damage.</summary>
    void ApplyDamage(BattleUnit source, BattleUnit target, float damageFactor, (string Id, string Ability) cause)
    {
        float force = damageFactor * (source.Fighter.DamageMin + source.Fighter.DamageMax) / 2;
        int damage = ReduceHealth(source, target, force, source.Fighter.Piercing);
        HitEvents.Add(new(cause.Id, cause.Ability, source, target) { Damage = damage });
        CheckWounded(target);
    }

    /// <returns>The damage, which can be more than the health that was left.</returns>
    int ReduceHealth(BattleUnit source, BattleUnit target, float force, float piercing)
    {
        float armour = Math.Max(0, target.Fighter.Armour * (1 - piercing));
        float unarmoured = tables.HalvingArmour / (tables.HalvingArmour + armour);
        force *= source.RageFactor * source.RageFactor / target.RageFactor; // Squared, so that no fight lasts for ever.
        force *=
            unarmoured * (1 - target.GetAuraAmount(EffectKind.Guard)) * (1 - target.GetAuraAmount(EffectKind.Shelter));
        if (source.Fighter.HasAdvantageOver(target.Fighter))
            force *= tables.Advantage;
        int damage = force <= 0 ? 0 : Math.Max(1, (int)MathF.Round(force));

        int lost = Math.Min(damage, target.Health);
        target.Health -= lost;
        target.DamageTaken += lost;
        source.DamageDealt += lost;
        if (!target.IsAlive)
            OnHealthLost(target);
        return damage;
    }

    /// <summary>Called when a unit has lost all its health. It revives, loses a skin, or dies.</summary>
    void OnHealthLost(BattleUnit unit)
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
        CheckDefeat(unit.Team);
    }

    public void CheckDefeat(BattleTeamEnum team)
    {
        if (!grid.Units.Exists(unit => unit.Team == team && unit.IsAlive))
            SetWinner(hasTeamOneWon: team != BattleTeamEnum.TEAM_ONE);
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
            return 0; // the healing had begun before
        int missingHealth = target.Fighter.Health - target.Health;
        int healed = Math.Min(Math.Max(1, (int)MathF.Round(amount * HealingFactor)), missingHealth);
        target.Health += healed;
        return healed;
    }

    void ApplyEffect(PerkEffect effect, BattleUnit unit, BattleUnit target, (string Id, string Ability)? cause)
    {
        switch (effect.Does)
        {
            case EffectKind.Damage:
                ApplyDamage(unit, target, effect.Amount, cause ?? (CreateId(), effect.Aura ?? Attack.HarmAbility));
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
                target.AddAura(
                    new(effect.Does, unit)
                    {
                        Amount = effect.Amount,
                        StepsLeft = effect.Seconds == 0 ? Aura.Endless : effect.Seconds * Fight.StepsPerSecond,
                        Visual = FindAuraVisual(effect),
                        EndsWithRound = unit.Team == BattleTeamEnum.NONE, // See ApplyRoundModification.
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

    /// <summary>
    /// Makes a unit attack this target next, and moves it to a free cell beside the target, over everything between them.
    /// Units only jump when their skill starts, so there is no attack to cancel.
    /// </summary>
    void JumpToTarget(PerkEffect effect, BattleUnit unit, BattleUnit target)
    {
        unit.ForcedTarget = target;
        if (BattleGrid.SquaredDistance(unit, target) <= 1)
            return;
        var cell = grid.FindFreeCellBeside(target, unit.Cell);
        if (cell == null)
            return;

        grid.Place(unit, cell.Value);
        unit.AddAura(
            new(effect.Does, unit)
            {
                StepsLeft = effect.Does == EffectKind.Leap ? LeapSteps : BlinkSteps,
                Visual = FindAuraVisual(effect),
            }
        );
    }

    /// <summary>Moves a unit to any free cell. Its current action is cancelled.</summary>
    public void TeleportUnit(BattleUnit unit, GridPosition cell)
    {
        Relocate(unit, cell, UnitState.idle, BlinkSteps);
        unit.AddAura(
            new(EffectKind.Blink, unit)
            {
                StepsLeft = BlinkSteps,
                Visual = tables.Auras.Find(aura => aura.Kind == EffectKind.Blink),
            }
        );
    }

    /// <summary>Pushes a unit straight back, until an obstacle or another unit stops it.</summary>
    void PushBack(BattleUnit unit, BattleUnit target, int cells)
    {
        // A unit in the centre of a spell is pushed towards its own side.
        var away =
            target.Cell == unit.Cell
                ? new(GetForwardDirection(unit), 0)
                : Vector2.Normalize(BattleGrid.ToPoint(target.Cell) - BattleGrid.ToPoint(unit.Cell));
        var x = (int)MathF.Round(away.X);
        var y = (int)MathF.Round(away.Y);
        var cell = target.Cell;
        for (int i = 0; i < cells && grid.CanMove(cell, new(cell.X + x, cell.Y + y)); i++)
            cell = new(cell.X + x, cell.Y + y);
        ThrowUnit(target, cell, UnitState.push);
    }

    void PullCloser(PerkEffect effect, BattleUnit unit, BattleUnit target)
    {
        if (BattleGrid.SquaredDistance(unit, target) <= 1)
            return;
        var cell = grid.FindFreeCellBeside(unit, target.Cell);
        if (cell == null)
            return;

        bool wasMoved = ThrowUnit(target, cell.Value, UnitState.idle);
        if (wasMoved)
            target.AddAura(new(effect.Does, unit) { StepsLeft = ThrowSteps, Visual = FindAuraVisual(effect) });
    }

    /// <summary>Moves a unit to a cell and cancels its attack. Has no effect on large or braced units.</summary>
    bool ThrowUnit(BattleUnit unit, GridPosition cell, UnitState state)
    {
        if (cell == unit.Cell || unit.Fighter.Girth > 0 || unit.HasAura(EffectKind.Brace))
            return false;
        Relocate(unit, cell, state, ThrowSteps);
        unit.ThrowTarget = cell;
        return true;
    }

    void Relocate(BattleUnit unit, GridPosition cell, UnitState state, int busySteps)
    {
        grid.Place(unit, cell);
        unit.State = state;
        unit.BusySteps = busySteps;
        unit.Attack = null;
        unit.PreviousCell = null;
    }

    /// <param name="other">The unit that the occasion is about, mostly an enemy.</param>
    IEnumerable<BattleUnit> SelectTargets(BattleUnit unit, EffectTarget whom, BattleUnit other)
    {
        var unitsAlive = grid.Units.Where(one =>
            one.IsAlive && (unit.SquaredRadius == 0 || GetSquaredDistance(one, unit) <= unit.SquaredRadius)
        );
        var allies = unitsAlive.Where(one => one.Team == unit.Team);
        var enemies = unitsAlive.Where(one => one.Team != unit.Team);
        var unitsWithOther = unitsAlive.Where(one => one.Team == other.Team && one != other);
        return whom switch
        {
            EffectTarget.Self => [unit],
            EffectTarget.Other => [other],
            EffectTarget.BesideOther => unitsWithOther.Where(one => GetSquaredDistance(one, other) <= AdjacentDistance),
            EffectTarget.AroundOther => unitsWithOther
                .Where(one => GetSquaredDistance(one, other) <= AdjacentDistance)
                .Prepend(other),
            EffectTarget.OneMore => unitsWithOther.OrderBy(one => GetSquaredDistance(one, other)).Take(1),
            EffectTarget.TwoMore => unitsWithOther.OrderBy(one => GetSquaredDistance(one, other)).Take(2),
            EffectTarget.Friends => allies,
            EffectTarget.FriendsBehind => allies.Where(one =>
                (unit.Cell.X - one.Cell.X) * GetForwardDirection(unit) > 0
            ),
            EffectTarget.WeakestFriend => allies.OrderBy(one => one.HealthRatio).Take(1), // Needs healing most.
            EffectTarget.Everyone => unitsAlive,
            EffectTarget.Foes => enemies,
            EffectTarget.FoesNear => enemies.Where(one => GetSquaredDistance(one, unit) <= NearDistance),
            EffectTarget.WeakestFoe => enemies.OrderBy(one => one.Health).Take(1), // Is the easiest to kill.
            EffectTarget.FarthestFoe => enemies.OrderByDescending(one => GetSquaredDistance(one, unit)).Take(1),
            _ => throw new ArgumentOutOfRangeException(nameof(whom)),
        };

        static int GetSquaredDistance(BattleUnit a, BattleUnit b) => BattleGrid.SquaredDistance(a, b);
    }

    public static bool NeedsHealing(BattleUnit unit) => unit.HealthRatio < HealBelowRatio;

    static int GetForwardDirection(BattleUnit unit) => unit.Team == BattleTeamEnum.TEAM_ONE ? 1 : -1;

    bool CanBeAffected(BattleUnit unit) => unit.IsAlive && Winner == BattleTeamEnum.NONE;

    bool RollChance(float percent) => random.NextSingle() * 100 < percent;

    static HitEvent CreateHitEvent(Attack attack) =>
        new(attack.Id, attack.Ability, attack.Owner, attack.Target, attack.WindUpSteps);
}
