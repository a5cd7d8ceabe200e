namespace Korvo.LocalServer;

/// <summary>What blows, perks and auras do to those whom they reach. No health changes without a fire that tells of it.</summary>
sealed class Impacts(BattleTables rules, Field field, Random random, string prefix)
{
    /// <summary>Squared distances: next to one another, corners included; near; and afar.</summary>
    const int Beside = 2, Near = 5, Afar = 9;

    /// <summary>A figure takes so long to reach the ground.</summary>
    const int FallSteps = 6;

    const float Wounded = 1 / 3f;

    int _lastId;

    /// <summary>Those of the present step.</summary>
    public List<Fire> Fires { get; } = [];

    public BattleTeamEnum Winner { get; private set; }

    public string NewId() => prefix + ++_lastId;

    public void Decide(bool hasTeamOneWon)
    {
        if (Winner == BattleTeamEnum.NONE) Winner = hasTeamOneWon ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO;
    }

    public void Land(Blow blow)
    {
        var (owner, target) = (blow.Owner, blow.Target);
        if (!CanBeHurt(target)) return;
        if (blow.IsHealing)
        {
            Fires.Add(FireOf(blow) with { Heal = Heal(target, owner.Fighter.Healing) });
            Trigger(owner, Occasion.Healing, target);
        }
        else if (blow.FallsShort || target.UseUp(Deed.Foresee) > 0 || Chance(target.Fighter.Style.Dodge)) Fires.Add(FireOf(blow) with { IsDodged = true });
        else Strike(blow, owner, target);
    }

    /// <summary>Lets a step pass for his auras.</summary>
    public void Endure(Combatant who)
    {
        for (int i = 0; i < who.Auras.Count; i++)
        {
            var aura = who.Auras[i];
            if (++aura.Age % Fight.StepsPerSecond == 0 && CanBeHurt(who))
                if (aura.Kind == Deed.Burn) Harm(aura.Source, who, aura.Amount);
                else if (aura.Kind == Deed.Mend) Relieve(aura.Source, who, aura.Amount * who.Fighter.Health);
        }
        who.Auras.RemoveAll(aura => aura.StepsLeft != Aura.Endless && --aura.StepsLeft == 0);
    }

    /// <param name="other">Who was hit or healed, or who struck.</param>
    public void Trigger(Combatant who, Occasion occasion, Combatant other)
    {
        var effects = who.Fighter.Effects;
        for (int i = 0; i < effects.Count; i++)
            if (effects[i].When == occasion && who.IsAlive && ++who.Occasions[i] % effects[i].Every == 0)
                foreach (var target in Select(who, effects[i].Whom, other).ToList())
                    if (CanBeHurt(target)) Do(effects[i], who, target);
    }

    /// <summary>Heals without a gesture.</summary>
    public void Relieve(Combatant source, Combatant target, float amount)
    {
        if (target.IsAlive && target.Vigour < 1) Fires.Add(new(NewId(), Blow.Relief, source, target) { Heal = Heal(target, amount) });
    }

    void Strike(Blow blow, Combatant owner, Combatant target)
    {
        float keenness = Field.SquaredDistance(owner.Cell, target.Cell) >= Afar ? owner.AmountOf(Deed.Sharpen) : 0;
        bool isCritical = owner.UseUp(Deed.Aim) > 0 || Chance(owner.Fighter.Critical + keenness);
        float force = float.Lerp(owner.Fighter.DamageMin, owner.Fighter.DamageMax, random.NextSingle()) * (isCritical ? rules.Critical : 1);
        float piercing = Math.Max(owner.Fighter.Piercing, owner.UseUp(Deed.Pierce));
        int damage = Hurt(owner, target, force * (1 - target.UseUp(Deed.Ward)), piercing);
        Fires.Add(FireOf(blow) with { Damage = damage, IsCritical = isCritical });

        if (owner.Has(Deed.Bless)) Relieve(owner, owner, damage * owner.AmountOf(Deed.Bless));
        if (owner.IsCharged) Trigger(owner, Occasion.SkillHit, target);
        owner.IsCharged = false;
        Trigger(owner, Occasion.Hit, target);
        if (isCritical) Trigger(owner, Occasion.Critical, target);
        Trigger(target, Occasion.Struck, owner);
        NoticeWounds(target);
    }

    /// <summary>Hurts without a gesture, by so many times the source's usual blow.</summary>
    void Harm(Combatant source, Combatant target, float times)
    {
        float force = times * (source.Fighter.DamageMin + source.Fighter.DamageMax) / 2;
        Fires.Add(new(NewId(), Blow.Harm, source, target) { Damage = Hurt(source, target, force, source.Fighter.Piercing) });
        NoticeWounds(target);
    }

    int Hurt(Combatant source, Combatant target, float force, float piercing)
    {
        float armour = Math.Max(0, target.Fighter.Armour * (1 - piercing));
        force *= rules.HalvingArmour / (rules.HalvingArmour + armour) * (1 - target.AmountOf(Deed.Guard));
        int damage = force <= 0 ? 0 : Math.Max(1, (int)MathF.Round(force * (source.Fighter.Beats(target.Fighter) ? rules.Advantage : 1)));
        int lost = Math.Min(damage, target.Health);
        (target.Health, target.Taken, source.Dealt) = (target.Health - lost, target.Taken + lost, source.Dealt + lost);
        if (!target.IsAlive) target.Health = (int)MathF.Ceiling(target.UseUp(Deed.Rekindle) * target.Fighter.Health);
        if (!target.IsAlive) Fell(target);
        return damage;
    }

    void Fell(Combatant who)
    {
        who.CalmDown();
        who.Falling = FallSteps;
        if (!field.All.Exists(other => other.Team == who.Team && other.IsAlive)) Decide(who.Team != BattleTeamEnum.TEAM_ONE);
    }

    void NoticeWounds(Combatant who)
    {
        if (who.WasWounded || who.Vigour >= Wounded) return;
        who.WasWounded = true;
        Trigger(who, Occasion.Wounded, who);
    }

    static int Heal(Combatant target, float amount)
    {
        int healed = Math.Min(Math.Max(1, (int)MathF.Round(amount)), target.Fighter.Health - target.Health);
        target.Health += healed;
        return healed;
    }

    void Do(PerkEffect effect, Combatant who, Combatant target)
    {
        switch (effect.Does)
        {
            case Deed.Damage: Harm(who, target, effect.Amount); break;
            case Deed.Heal: Relieve(who, target, effect.Amount * who.Fighter.Healing); break;
            case Deed.Restore: Relieve(who, target, effect.Amount * target.Fighter.Health); break;
            case Deed.Energize: target.Energy = Math.Max(target.Energy, effect.Amount * target.Fighter.SkillEnergy); break;
            case Deed.Hunt: who.Prey = target; break;
            default:
                target.Add(new(effect.Does, who)
                {
                    Amount = effect.Amount, StepsLeft = effect.Seconds == 0 ? Aura.Endless : effect.Seconds * Fight.StepsPerSecond,
                });
                break;
        }
    }

    IEnumerable<Combatant> Select(Combatant who, Whom whom, Combatant other)
    {
        var living = field.All.Where(one => one.IsAlive);
        var (friends, foes) = (living.Where(one => one.Team == who.Team), living.Where(one => one.Team != who.Team));
        var his = living.Where(one => one.Team == other.Team && one != other);
        int forward = who.Team == BattleTeamEnum.TEAM_ONE ? 1 : -1;
        return whom switch
        {
            Whom.Self => [who],
            Whom.Other => [other],
            Whom.BesideOther => his.Where(one => Apart(one, other) <= Beside),
            Whom.AroundOther => his.Where(one => Apart(one, other) <= Beside).Prepend(other),
            Whom.OneMore => his.OrderBy(one => Apart(one, other)).Take(1),
            Whom.TwoMore => his.OrderBy(one => Apart(one, other)).Take(2),
            Whom.Friends => friends,
            Whom.FriendsBehind => friends.Where(one => (who.Cell.X - one.Cell.X) * forward > 0),
            Whom.WeakestFriend => friends.OrderBy(one => one.Vigour).Take(1),
            Whom.Foes => foes,
            Whom.FoesNear => foes.Where(one => Apart(one, who) <= Near),
            Whom.WeakestFoe => foes.OrderBy(one => one.Health).Take(1),
            _ => foes.OrderByDescending(one => Apart(one, who)).Take(1),
        };

        static int Apart(Combatant a, Combatant b) => Field.SquaredDistance(a.Cell, b.Cell);
    }

    bool CanBeHurt(Combatant who) => who.IsAlive && Winner == BattleTeamEnum.NONE;

    bool Chance(float percent) => random.NextSingle() * 100 < percent;

    static Fire FireOf(Blow blow) => new(blow.Id, blow.Ability, blow.Owner, blow.Target, blow.WindUp);
}
