namespace Korvo.LocalServer;

/// <summary>A lasting effect on a unit.</summary>
sealed class Aura(EffectKind kind, BattleUnit source)
{
    public const int Endless = int.MaxValue;

    public EffectKind Kind => kind;
    public BattleUnit Source = source;
    public float Amount;
    public int ElapsedSteps;

    int _durationSteps;

    public int StepsLeft
    {
        get;
        set
        {
            // A higher value means that the aura has just started or was renewed, so this is its full duration.
            if (value > field)
                _durationSteps = value;
            field = value;
        }
    }

    /// <summary>The remaining share of the duration, from 1 to 0. Always 1 for an endless aura.</summary>
    public float RemainingFraction => (float)StepsLeft / _durationSteps;

    /// <summary>Whether the aura comes from a special rule of the round. It ends with the round.</summary>
    public bool EndsWithRound;

    /// <summary>Whether this aura can replace the other. A temporary and an endless aura exist side by side.</summary>
    public bool CanReplace(Aura other) =>
        Kind == other.Kind
        && EndsWithRound == other.EndsWithRound
        && (StepsLeft == Endless) == (other.StepsLeft == Endless);

    /// <summary>The visual of the aura; null if the client does not show it.</summary>
    public BattleAura? Visual;
}
