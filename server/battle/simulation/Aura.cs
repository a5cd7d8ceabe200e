namespace Korvo.LocalServer;

/// <summary>What lasts on a combatant.</summary>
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
            // It begins, or is renewed.
            if (value > field)
                _length = value;
            field = value;
        }
    }

    /// <summary>From 1 to 0; always 1 without an end.</summary>
    public float ShareLeft => (float)StepsLeft / _length;

    /// <summary>Comes from a special rule of the round, and adds nothing to what the fighter has by himself.</summary>
    public bool IsOfRound;

    /// <summary>Whether one of them takes the place of the other. What passes never does so with what stays.</summary>
    public bool IsLike(Aura other) =>
        Kind == other.Kind && IsOfRound == other.IsOfRound && (StepsLeft == Endless) == (other.StepsLeft == Endless);

    /// <summary>How it is shown; null if it is not.</summary>
    public BattleAura? Look;
}
