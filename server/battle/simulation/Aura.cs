namespace Korvo.LocalServer;

/// <summary>A lasting effect on a unit.</summary>
sealed class Aura(Deed kind, Combatant source)
{
    public const int Endless = int.MaxValue;

    public Deed Kind => kind;
    public Combatant Source = source;
    public float Amount;
    public int Age;

    int _length;

    public int StepsLeft
    {
        get;
        set
        {
            // The aura has just started, or was renewed.
            if (value > field)
                _length = value;
            field = value;
        }
    }

    /// <summary>The remaining share of the duration, from 1 to 0. Always 1 for an endless aura.</summary>
    public float ShareLeft => (float)StepsLeft / _length;

    /// <summary>Whether the aura comes from a special rule of the round. It ends with the round.</summary>
    public bool IsOfRound;

    /// <summary>Whether one aura replaces the other. A temporary and an endless aura exist side by side.</summary>
    public bool IsLike(Aura other) =>
        Kind == other.Kind && IsOfRound == other.IsOfRound && (StepsLeft == Endless) == (other.StepsLeft == Endless);

    /// <summary>The visual of the aura; null if the client does not show it.</summary>
    public BattleAura? Look;
}
