namespace Korvo.LocalServer;

using System.Numerics;

/// <summary>The state of a fighter during one battle: its position, its health and its current action.</summary>
public sealed class BattleUnit(Fighter fighter, BattleTeamEnum team)
{
    public Fighter Fighter => fighter;
    public BattleTeamEnum Team => team;
    public string Id => fighter.Id;

    /// <summary>The direction of the enemy's side along the X axis.</summary>
    internal int ForwardDirection => team == BattleTeamEnum.TEAM_ONE ? 1 : -1;

    public int Health { get; set; } = fighter.Health - fighter.Wounds;
    public bool IsAlive => Health > 0;
    public float HealthRatio => (float)Health / fighter.Health;

    /// <summary>The cell of the unit. While the unit moves, this is the cell where it will arrive.</summary>
    public GridPosition Cell { get; internal set; }

    /// <summary>The visible position, in cells. While the unit moves, this is a point between two cells.</summary>
    public Vector2 Position
    {
        get
        {
            var end = BattleGrid.ToPoint(Cell);
            if (LeavingCell == Cell)
                return end;
            // BusySteps are now the steps until the unit arrives.
            var back = Vector2.Normalize(BattleGrid.ToPoint(LeavingCell) - end);
            return end + back * BusySteps * MoveSpeed / Fight.StepsPerSecond;
        }
    }

    /// <summary>Whether the unit has taken part in a fight of this battle.</summary>
    public bool HasFought { get; internal set; }

    public UnitState State { get; internal set; } = UnitState.idle;
    public BattleUnit? Target { get; internal set; }

    /// <summary>The health that others have lost through this unit in this round.</summary>
    internal int DamageDealt;

    /// <summary>The health that this unit has lost in this round.</summary>
    internal int DamageTaken;

    /// <summary>For a spell: how many units it has hit.</summary>
    internal int TargetsHit;

    /// <summary>
    /// The cell that the unit is leaving. It stays occupied until the unit has arrived, and is then equal to
    /// <see cref="Cell"/>.
    /// </summary>
    internal GridPosition LeavingCell;

    /// <summary>The cell where the unit was before its last move; null if it has attacked since.</summary>
    internal GridPosition? PreviousCell;

    /// <summary>
    /// How many steps the unit still waits before it returns to <see cref="PreviousCell"/>. Without this, it would walk
    /// to and fro, because other units keep changing its best path.
    /// </summary>
    internal int StepsUntilTurnBack;

    /// <summary>The speed of the last move, in cells per second.</summary>
    internal float MoveSpeed = Fight.StepsPerSecond / fighter.StepsPerCell;

    /// <summary>Steps until the unit can start a new action.</summary>
    internal int BusySteps;

    /// <summary>Steps until the unit can attack again. Below 0 if it could have done so already.</summary>
    internal float AttackCooldown;

    /// <summary>Steps until the unit can use its skill again.</summary>
    internal int SkillCooldown;

    /// <summary>Steps until other units can enter the cell of this dead unit.</summary>
    internal int FallStepsLeft;

    internal float Energy;

    /// <summary>Whether the skill is ready, and will take effect with the next attack.</summary>
    internal bool IsSkillCharged;

    /// <summary>Whether the unit has already triggered its effects for a low health.</summary>
    internal bool WasWounded;

    /// <summary>How many skins of a clan boss have burst.</summary>
    public int BurstSkinCount { get; internal set; }

    /// <summary>
    /// Grows with each burst skin. The damage that the unit takes is divided by it, and the damage that the unit deals
    /// is multiplied by its square, so that no fight lasts for ever.
    /// </summary>
    internal float RageFactor => 1 + GetAuraAmount(EffectKind.Rage) * BurstSkinCount;

    /// <summary>The cell to which the unit was last pushed or pulled.</summary>
    internal GridPosition? ThrowTarget;

    /// <summary>The target that the unit attacks even if other targets are nearer.</summary>
    internal BattleUnit? ForcedTarget;

    /// <summary>The number of consecutive attacks on the same target.</summary>
    internal int AttackStreak;
    internal Attack? Attack;

    /// <summary>How often the trigger of each effect has occurred, by the index of the effect.</summary>
    internal readonly int[] TriggerCounts = new int[fighter.Effects.Count];
    internal readonly List<Aura> Auras = [];

    /// <summary>
    /// For a spell: the square of its radius, in cells. It affects only units within this radius. 0 for all other
    /// units, whose skills have no such limit.
    /// </summary>
    internal float SquaredRadius;

    internal int Reach =>
        Math.Max(1, fighter.Reach + (fighter.IsShooter ? (int)GetAuraAmount(EffectKind.Lengthen) : 0));

    /// <summary>Whether the unit cannot walk. Fighters that cover several cells never do.</summary>
    internal bool IsImmobile => fighter.Girth > 0 || HasAura(EffectKind.Root) || HasAura(EffectKind.Brace);

    /// <summary>The progress until the skill is ready, from 0 to 1. Both energy and cooldown limit it.</summary>
    internal float SkillReadiness =>
        fighter.SkillEnergy == 0
            ? 0
            : Math.Min(Energy / fighter.SkillEnergy, 1 - (float)SkillCooldown / Math.Max(1, fighter.SkillRest));

    internal bool HasAura(EffectKind kind) => FindAura(kind) != null;

    /// <summary>The strongest positive plus the strongest negative amount. Weaker auras have no effect.</summary>
    internal float GetAuraAmount(EffectKind kind)
    {
        float highest = 0;
        float lowest = 0;
        foreach (var aura in Auras)
        {
            if (aura.Kind != kind)
                continue;
            highest = Math.Max(highest, aura.Amount);
            lowest = Math.Min(lowest, aura.Amount);
        }
        return highest + lowest;
    }

    internal Aura? FindAura(EffectKind kind)
    {
        Aura? strongest = null;
        foreach (var aura in Auras)
            if (aura.Kind == kind && (strongest == null || aura.Amount > strongest.Amount))
                strongest = aura;
        return strongest;
    }

    /// <summary>Removes an aura that works only once. Returns its amount, or 0 if the unit has none.</summary>
    internal float ConsumeAura(EffectKind kind)
    {
        var aura = FindAura(kind);
        if (aura == null)
            return 0;
        Auras.Remove(aura);
        return aura.Amount;
    }

    /// <summary>Adds an aura, or renews the unit's existing aura of this kind, unless the new one is weaker.</summary>
    internal void AddAura(Aura aura)
    {
        var old = Auras.Find(aura.CanReplace);
        if (old == null)
        {
            Auras.Add(aura);
            return;
        }

        // Needs no absolute values: only the rules of a round have negative amounts, and they replace no other aura.
        bool isWeaker = aura.Amount < old.Amount;
        if (isWeaker)
            return;
        old.Source = aura.Source;
        old.Amount = aura.Amount;
        old.StepsLeft = Math.Max(old.StepsLeft, aura.StepsLeft);
        old.Visual = aura.Visual;
    }

    /// <summary>
    /// Ends all actions and the auras that do not outlast the round, because the round ends or the unit dies. The
    /// energy and the cooldown of the skill stay for the next round.
    /// </summary>
    internal void EndActions()
    {
        BusySteps = 0;
        AttackCooldown = 0;
        AttackStreak = 0;
        ForcedTarget = null;
        Attack = null;
        IsSkillCharged = false;
        PreviousCell = null;
        State = IsAlive ? UnitState.idle : UnitState.die;
        Auras.RemoveAll(aura => aura.StepsLeft != Aura.Endless || aura.EndsWithRound);
    }
}
