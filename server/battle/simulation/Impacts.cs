namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>Applies attacks, perks and auras. Records all damage and healing as <see cref="HitEvent"/>s.</summary>
sealed class Impacts(BattleTables rules, Field field, Random random, string prefix)
{
    /// <summary>The squared distance of units on neighbouring cells, including diagonal neighbours.</summary>
    const int Beside = 2;

    /// <summary>Foes up to this squared distance count as near.</summary>
    const int Near = 5;

    /// <summary>Targets from this squared distance on count as far away.</summary>
    const int Afar = 9;

    /// <summary>How many steps the model of a dead unit needs to fall to the ground.</summary>
    const int FallSteps = 6;

    const float Wounded = 1 / 3f;

    /// <summary>Healers heal units that have less than this share of their health.</summary>
    const float NeedOfHealing = 0.8f;

    /// <summary>How many steps a leap takes in the client.</summary>
    const int LeapSteps = 9;

    /// <summary>How many steps a teleported unit is invisible in the client.</summary>
    const int BlinkSteps = 4;

    /// <summary>How many steps a pushed or pulled unit needs to its new cell in the client.</summary>
    const int ThrowSteps = 5;

    int _lastId;

    /// <summary>All hits of the current step.</summary>
    public List<Fire> Fires { get; } = [];

    public BattleTeamEnum Winner { get; private set; }

    /// <summary>All healing is multiplied by this. Between players, it falls from 1 to 0 during the fight.</summary>
    public float Healing = 1;

    public string NewId() => prefix + ++_lastId;

    public void Decide(bool hasTeamOneWon)
    {
        if (Winner == BattleTeamEnum.NONE)
            Winner = hasTeamOneWon ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO;
    }

    public void Land(Blow blow)
    {
        var owner = blow.Owner;
        var target = blow.Target;
        if (!CanBeHurt(target))
            return;
        if (blow.IsHealing)
        {
            Fires.Add(FireOf(blow) with { Heal = Heal(target, owner.Fighter.Healing) });
            Trigger(owner, Occasion.Healing, target);
        }
        else if (blow.FallsShort || target.UseUp(Deed.Foresee) > 0 || Chance(target.Fighter.Style.Dodge))
            Fires.Add(FireOf(blow) with { IsDodged = true });
        else
            Strike(blow, owner, target);
    }

    /// <summary>Applies the effects of a spell to the units within its radius.</summary>
    public void Land(Combatant spell, string id)
    {
        Fires.Add(new(id, spell.Fighter.Skill, spell, null));
        var reached = new HashSet<Combatant>();
        foreach (var effect in spell.Fighter.Effects)
        foreach (var target in Select(spell, effect.Whom, spell).Where(CanBeHurt).ToList())
        {
            reached.Add(target);
            Do(effect, spell, target, (id, spell.Fighter.Skill));
        }
        spell.Reached = reached.Count;
    }

    /// <summary>Applies a special rule of this round to the units.</summary>
    public void Begin(BattleModification special)
    {
        var ofNoSide = new Fighter
        {
            Id = "",
            Style = new(),
            Health = 1,
        };
        var nobody = new Combatant(ofNoSide, BattleTeamEnum.NONE);
        foreach (var effect in special.Effects)
        foreach (var target in Select(nobody, effect.Whom, nobody).ToList())
            Do(effect, nobody, target, null);
    }

    /// <summary>Whether the skill would have no effect now, because no foe is near or nobody needs healing.</summary>
    public bool WouldWaste(Combatant who) =>
        who.Fighter.Effects.Exists(effect =>
            effect switch
            {
                { When: not Occasion.Skill } => false,
                { Whom: Whom.FoesNear } => !Select(who, effect.Whom, who).Any(),
                { Does: Deed.Heal } => Healing == 0 || !Select(who, effect.Whom, who).Any(NeedsHealing),
                _ => false,
            }
        );

    /// <summary>Applies the effects of a skill that move its owner, when the skill's animation starts.</summary>
    public void SetOut(Combatant who) =>
        Trigger(who, Occasion.Skill, who.Target ?? who, null, effect => effect.Does.IsWay);

    /// <summary>Applies the effects of a skill that do not move its owner, at the end of the animation.</summary>
    public void Perform(Blow gesture)
    {
        // An event without a target, so that the client shows the skill even if it hits nobody.
        Fires.Add(new(gesture.Id, gesture.Ability, gesture.Owner, null, gesture.WindUp));
        Trigger(
            gesture.Owner,
            Occasion.Skill,
            gesture.Target,
            (gesture.Id, gesture.Ability),
            effect => !effect.Does.IsWay
        );
    }

    /// <summary>Advances the auras of a unit by one step. Some of them damage or heal it once a second.</summary>
    public void Endure(Combatant who)
    {
        // Uses an index, because an aura that takes effect here may add another one to the list.
        for (int i = 0; i < who.Auras.Count; i++)
        {
            var aura = who.Auras[i];
            aura.Age++;
            if (aura.Age % Fight.StepsPerSecond != 0 || !CanBeHurt(who))
                continue;
            if (aura.Kind == Deed.Burn)
                Harm(aura.Source, who, aura.Amount, (NewId(), aura.Look?.Tick ?? Blow.Harm));
            else if (aura.Kind == Deed.Mend)
                Relieve(aura.Source, who, aura.Amount * who.Fighter.Health);
        }
        foreach (var aura in who.Auras)
            if (aura.StepsLeft != Aura.Endless)
                aura.StepsLeft--;
        who.Auras.RemoveAll(aura => aura.StepsLeft == 0);
    }

    /// <param name="other">The unit that was hit or healed, or the attacker.</param>
    /// <param name="cause">The id and ability of the attack or skill that causes the effects, if there is one.</param>
    public void Trigger(
        Combatant who,
        Occasion occasion,
        Combatant other,
        (string Id, string Ability)? by = null,
        Predicate<PerkEffect>? which = null
    )
    {
        for (int i = 0; i < who.Fighter.Effects.Count; i++)
        {
            var effect = who.Fighter.Effects[i];
            if (effect.When != occasion || which?.Invoke(effect) == false || !who.IsAlive)
                continue;
            who.Occasions[i]++;
            if (who.Occasions[i] % effect.Every != 0)
                continue;
            foreach (var target in Select(who, effect.Whom, other).ToList())
                if (CanBeHurt(target))
                    Do(effect, who, target, by);
        }
    }

    /// <summary>Heals a unit. Without a cause, the client shows the healing as regeneration.</summary>
    public void Relieve(Combatant source, Combatant target, float amount, (string Id, string Ability)? by = null)
    {
        if (!target.IsAlive || target.Vigour >= 1 || Healing == 0)
            return;
        var (id, ability) = by ?? (NewId(), Blow.Relief);
        Fires.Add(new(id, ability, source, target) { Heal = Heal(target, amount) });
    }

    void Strike(Blow blow, Combatant owner, Combatant target)
    {
        float keenness = Field.SquaredDistance(owner, target) >= Afar ? owner.AmountOf(Deed.Sharpen) : 0;
        bool isCritical = owner.UseUp(Deed.Aim) > 0 || Chance(owner.Fighter.Critical + keenness);
        float force = float.Lerp(owner.Fighter.DamageMin, owner.Fighter.DamageMax, random.NextSingle());
        if (isCritical)
            force *= rules.Critical;
        float piercing = Math.Max(owner.Fighter.Piercing, owner.UseUp(Deed.Pierce));
        int damage = Hurt(owner, target, force * (1 - target.UseUp(Deed.Ward)), piercing);
        Fires.Add(FireOf(blow) with { Damage = damage, IsCritical = isCritical });

        if (owner.Has(Deed.Bless))
            Relieve(owner, owner, damage * owner.AmountOf(Deed.Bless));
        if (owner.IsCharged && blow.IsSkill)
            Trigger(owner, Occasion.SkillHit, target, (blow.Id, blow.Ability));
        if (blow.IsSkill)
            owner.IsCharged = false;
        Trigger(owner, Occasion.Hit, target);
        if (isCritical)
            Trigger(owner, Occasion.Critical, target);
        Trigger(target, Occasion.Struck, owner);
        NoticeWounds(target);
    }

    /// <summary>Damages a unit by a multiple of the source's average damage.</summary>
    void Harm(Combatant source, Combatant target, float times, (string Id, string Ability)? by)
    {
        float force = times * (source.Fighter.DamageMin + source.Fighter.DamageMax) / 2;
        var (id, ability) = by ?? (NewId(), Blow.Harm);
        Fires.Add(new(id, ability, source, target) { Damage = Hurt(source, target, force, source.Fighter.Piercing) });
        NoticeWounds(target);
    }

    int Hurt(Combatant source, Combatant target, float force, float piercing)
    {
        float armour = Math.Max(0, target.Fighter.Armour * (1 - piercing));
        float unarmoured = rules.HalvingArmour / (rules.HalvingArmour + armour);
        force *= source.Rage * source.Rage / target.Rage;
        force *= unarmoured * (1 - target.AmountOf(Deed.Guard)) * (1 - target.AmountOf(Deed.Shelter));
        if (source.Fighter.Beats(target.Fighter))
            force *= rules.Advantage;
        int damage = force <= 0 ? 0 : Math.Max(1, (int)MathF.Round(force));

        int lost = Math.Min(damage, target.Health);
        target.Health -= lost;
        target.Taken += lost;
        source.Dealt += lost;
        if (!target.IsAlive)
            EndLifeOf(target);
        return damage;
    }

    /// <summary>Called when a unit has lost all its health. It revives, loses a skin, or dies.</summary>
    void EndLifeOf(Combatant who)
    {
        who.Health = (int)MathF.Ceiling(who.UseUp(Deed.Rekindle) * who.Fighter.Health);
        if (who.IsAlive)
            return;
        if (who.Fighter.HasManySkins)
            Burst(who);
        else
            Fell(who);
    }

    void Burst(Combatant who)
    {
        who.Health = who.Fighter.Health;
        who.WasWounded = false;
        who.BurstSkins++;
        Trigger(who, Occasion.Burst, who);
    }

    void Fell(Combatant who)
    {
        who.CalmDown();
        who.Falling = FallSteps;
        NoticeDefeat(who.Team);
    }

    public void NoticeDefeat(BattleTeamEnum team)
    {
        if (!field.All.Exists(who => who.Team == team && who.IsAlive))
            Decide(hasTeamOneWon: team != BattleTeamEnum.TEAM_ONE);
    }

    void NoticeWounds(Combatant who)
    {
        if (who.WasWounded || who.Vigour >= Wounded)
            return;
        who.WasWounded = true;
        Trigger(who, Occasion.Wounded, who);
    }

    int Heal(Combatant target, float amount)
    {
        int healed = Math.Min(Math.Max(1, (int)MathF.Round(amount * Healing)), target.Fighter.Health - target.Health);
        target.Health += healed;
        return healed;
    }

    void Do(PerkEffect effect, Combatant who, Combatant target, (string Id, string Ability)? by)
    {
        switch (effect.Does)
        {
            case Deed.Damage:
                Harm(who, target, effect.Amount, by ?? (NewId(), effect.Aura ?? Blow.Harm));
                break;
            case Deed.Heal:
                Relieve(who, target, effect.Amount * who.Fighter.Healing, by);
                if (effect.When == Occasion.Skill)
                    Trigger(who, Occasion.Healing, target);
                break;
            case Deed.Restore:
                Relieve(who, target, effect.Amount * target.Fighter.Health, by);
                break;
            case Deed.Energize:
                target.Energy = Math.Max(target.Energy, effect.Amount * target.Fighter.SkillEnergy);
                break;
            case Deed.Hunt:
                who.Prey = target;
                break;
            case Deed.Leap or Deed.Blink:
                Approach(effect, who, target);
                break;
            case Deed.Push:
                Push(who, target, (int)effect.Amount);
                break;
            case Deed.Pull:
                Pull(effect, who, target);
                break;
            default:
                target.Add(
                    new(effect.Does, who)
                    {
                        Amount = effect.Amount,
                        StepsLeft = effect.Seconds == 0 ? Aura.Endless : effect.Seconds * Fight.StepsPerSecond,
                        Look = LookOf(effect),
                        IsOfRound = who.Team == BattleTeamEnum.NONE,
                    }
                );
                break;
        }
    }

    /// <summary>The visual for an effect's aura. Effects from the start of the battle are not shown.</summary>
    BattleAura? LookOf(PerkEffect effect) =>
        effect.When == Occasion.Start
            ? null
            : rules.Auras.Find(aura => effect.Aura == null ? aura.Deed == effect.Does : aura.Id == effect.Aura);

    /// <summary>Moves a unit to a free cell beside its target, over everything between them.</summary>
    void Approach(PerkEffect effect, Combatant who, Combatant target)
    {
        who.Prey = target;
        if (Field.SquaredDistance(who, target) <= 1 || field.FreeBeside(target, who.Cell) is not { } cell)
            return;
        field.Put(who, cell);
        who.Add(
            new(effect.Does, who)
            {
                StepsLeft = effect.Does == Deed.Leap ? LeapSteps : BlinkSteps,
                Look = LookOf(effect),
            }
        );
    }

    /// <summary>Moves a unit to any free cell. Its current action is cancelled.</summary>
    public void Displace(Combatant who, GridPosition to)
    {
        field.Put(who, to);
        who.State = UnitState.idle;
        who.Busy = BlinkSteps;
        who.Blow = null;
        who.Before = null;
        who.Add(
            new(Deed.Blink, who) { StepsLeft = BlinkSteps, Look = rules.Auras.Find(aura => aura.Deed == Deed.Blink) }
        );
    }

    /// <summary>Pushes a unit straight back, until an obstacle or another unit stops it.</summary>
    void Push(Combatant who, Combatant target, int cells)
    {
        // A unit in the centre of a spell is pushed towards its own side.
        var away =
            target.Cell == who.Cell
                ? new(Forward(who), 0)
                : Vector2.Normalize(Field.PointOf(target.Cell) - Field.PointOf(who.Cell));
        var x = (int)MathF.Round(away.X);
        var y = (int)MathF.Round(away.Y);
        var cell = target.Cell;
        for (int i = 0; i < cells && field.CanStep(cell, new(cell.X + x, cell.Y + y)); i++)
            cell = new(cell.X + x, cell.Y + y);
        Throw(target, cell, UnitState.push);
    }

    void Pull(PerkEffect effect, Combatant who, Combatant target)
    {
        if (Field.SquaredDistance(who, target) <= 1 || field.FreeBeside(who, target.Cell) is not { } cell)
            return;
        if (Throw(target, cell, UnitState.idle))
            target.Add(new(effect.Does, who) { StepsLeft = ThrowSteps, Look = LookOf(effect) });
    }

    /// <summary>Moves a unit to a cell and cancels its attack. Has no effect on large or braced units.</summary>
    bool Throw(Combatant who, GridPosition to, UnitState state)
    {
        if (to == who.Cell || who.Fighter.Girth > 0 || who.Has(Deed.Brace))
            return false;
        field.Put(who, to);
        who.ThrownTo = to;
        who.State = state;
        who.Busy = ThrowSteps;
        who.Blow = null;
        who.Before = null;
        return true;
    }

    IEnumerable<Combatant> Select(Combatant who, Whom whom, Combatant other)
    {
        var living = field.All.Where(one => one.IsAlive && (who.Circle == 0 || Apart(one, who) <= who.Circle));
        var friends = living.Where(one => one.Team == who.Team);
        var foes = living.Where(one => one.Team != who.Team);
        var his = living.Where(one => one.Team == other.Team && one != other);
        return whom switch
        {
            Whom.Self => [who],
            Whom.Other => [other],
            Whom.BesideOther => his.Where(one => Apart(one, other) <= Beside),
            Whom.AroundOther => his.Where(one => Apart(one, other) <= Beside).Prepend(other),
            Whom.OneMore => his.OrderBy(one => Apart(one, other)).Take(1),
            Whom.TwoMore => his.OrderBy(one => Apart(one, other)).Take(2),
            Whom.Friends => friends,
            Whom.FriendsBehind => friends.Where(one => (who.Cell.X - one.Cell.X) * Forward(who) > 0),
            Whom.WeakestFriend => friends.OrderBy(one => one.Vigour).Take(1),
            Whom.Everyone => living,
            Whom.Foes => foes,
            Whom.FoesNear => foes.Where(one => Apart(one, who) <= Near),
            Whom.WeakestFoe => foes.OrderBy(one => one.Health).Take(1),
            _ => foes.OrderByDescending(one => Apart(one, who)).Take(1),
        };

        static int Apart(Combatant a, Combatant b) => Field.SquaredDistance(a, b);
    }

    public static bool NeedsHealing(Combatant who) => who.Vigour < NeedOfHealing;

    static int Forward(Combatant who) => who.Team == BattleTeamEnum.TEAM_ONE ? 1 : -1;

    bool CanBeHurt(Combatant who) => who.IsAlive && Winner == BattleTeamEnum.NONE;

    bool Chance(float percent) => random.NextSingle() * 100 < percent;

    static Fire FireOf(Blow blow) => new(blow.Id, blow.Ability, blow.Owner, blow.Target, blow.WindUp);
}
