namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>A fighter in the course of one battle: where he stands, how he fares and what he is doing.</summary>
public sealed class Combatant(Fighter fighter, BattleTeamEnum team)
{
    public Fighter Fighter => fighter;
    public BattleTeamEnum Team => team;
    public string Id => fighter.Id;

    public int Health { get; set; } = fighter.Health - fighter.Wounds;
    public bool IsAlive => Health > 0;
    public float Vigour => (float)Health / fighter.Health;

    /// <summary>Where he stands, or is stepping to.</summary>
    public GridPosition Cell { get; internal set; }

    /// <summary>Where he is seen, in cells: between two while he walks.</summary>
    public Vector2 Place
    {
        get
        {
            var end = Field.PointOf(Cell);
            if (From == Cell)
                return end;
            var back = Vector2.Normalize(Field.PointOf(From) - end);
            return end + back * Busy * Pace / Fight.StepsPerSecond;
        }
    }

    /// <summary>Whether he has begun a round of this battle.</summary>
    public bool HasFought { get; internal set; }

    public UnitState State { get; internal set; } = UnitState.idle;
    public Combatant? Target { get; internal set; }

    /// <summary>The health that others have lost by him in this round.</summary>
    internal int Dealt;

    /// <summary>The health that he has lost by others in this round.</summary>
    internal int Taken;

    /// <summary>How many a spell has reached.</summary>
    internal int Reached;

    /// <summary>The cell that he is leaving, which stays his until the step is done.</summary>
    internal GridPosition From;

    /// <summary>Where he came from, unless he has struck since.</summary>
    internal GridPosition? Before;

    /// <summary>How long he still waits before he goes back there.</summary>
    internal int Hesitation;

    /// <summary>The speed of his last step, in cells a second.</summary>
    internal float Pace = Fight.StepsPerSecond / fighter.StepsPerCell;

    /// <summary>Steps until he can do something new.</summary>
    internal int Busy;

    /// <summary>Steps until he can strike again.</summary>
    internal float Reloading;

    /// <summary>Steps until he can use his skill again.</summary>
    internal int Resting;

    /// <summary>Steps until others may walk where he fell.</summary>
    internal int Falling;

    internal float Energy;

    /// <summary>His skill is waiting for the next blow.</summary>
    internal bool IsCharged;
    internal bool WasWounded;

    /// <summary>How many of his skins have burst.</summary>
    public int BurstSkins { get; internal set; }

    /// <summary>
    /// Grows with each skin that bursts. It divides what blows do to him, and its square multiplies what his own do, so
    /// that no fight lasts for ever.
    /// </summary>
    internal float Rage => 1 + AmountOf(Deed.Rage) * BurstSkins;

    /// <summary>The cell to which he was last pushed or pulled.</summary>
    internal GridPosition? ThrownTo;

    /// <summary>Whom he goes for, whoever else is nearer.</summary>
    internal Combatant? Prey;

    /// <summary>His blows in a row at one foe.</summary>
    internal int Streak;
    internal Blow? Blow;

    /// <summary>How often the occasion of each of his effects has come.</summary>
    internal readonly int[] Occasions = new int[fighter.Effects.Count];
    internal readonly List<Aura> Auras = [];

    /// <summary>
    /// In squared cells: a spell reaches only those who stand so near to where it lands. 0 for fighters, who reach all.
    /// </summary>
    internal float Circle;

    internal int Reach => Math.Max(1, fighter.Reach + (fighter.IsShooter ? (int)AmountOf(Deed.Lengthen) : 0));

    internal bool IsHeld => fighter.Girth > 0 || Has(Deed.Root) || Has(Deed.Brace);

    /// <summary>How far his skill has come, from 0 to 1.</summary>
    internal float Readiness =>
        fighter.SkillEnergy == 0
            ? 0
            : Math.Min(Energy / fighter.SkillEnergy, 1 - (float)Resting / Math.Max(1, fighter.SkillRest));

    internal bool Has(Deed kind) => AuraOf(kind) != null;

    /// <summary>
    /// Two that help do not add up, nor do two that hinder, but what hinders takes from what helps.
    /// </summary>
    internal float AmountOf(Deed kind)
    {
        float most = 0;
        float least = 0;
        foreach (var aura in Auras)
            if (aura.Kind == kind)
            {
                most = Math.Max(most, aura.Amount);
                least = Math.Min(least, aura.Amount);
            }
        return most + least;
    }

    internal Aura? AuraOf(Deed kind)
    {
        Aura? strongest = null;
        foreach (var aura in Auras)
            if (aura.Kind == kind && !(aura.Amount <= strongest?.Amount))
                strongest = aura;
        return strongest;
    }

    /// <summary>Ends an aura that is good for one blow; returns its amount, or 0 if he has none.</summary>
    internal float UseUp(Deed kind) => AuraOf(kind) is { } aura && Auras.Remove(aura) ? aura.Amount : 0;

    /// <summary>Two of a kind do not add up: the new one renews the old, unless it is weaker.</summary>
    internal void Add(Aura aura)
    {
        if (Auras.Find(aura.IsLike) is not { } old)
            Auras.Add(aura);
        else if (aura.Amount >= old.Amount)
        {
            old.Source = aura.Source;
            old.Amount = aura.Amount;
            old.StepsLeft = Math.Max(old.StepsLeft, aura.StepsLeft);
            old.Look = aura.Look;
        }
    }

    /// <summary>Puts an end to all that does not outlast a round.</summary>
    internal void CalmDown()
    {
        Busy = 0;
        Reloading = 0;
        Streak = 0;
        Prey = null;
        Blow = null;
        IsCharged = false;
        Before = null;
        State = IsAlive ? UnitState.idle : UnitState.die;
        Auras.RemoveAll(aura => aura.StepsLeft != Aura.Endless || aura.IsOfRound);
    }
}
