namespace Korvo.LocalServer;

/// <summary>What lasts on a combatant.</summary>
sealed class Aura(Deed kind, Combatant source)
{
    public const int Endless = int.MaxValue;

    public Deed Kind => kind;
    public Combatant Source = source;
    public float Amount;
    public int StepsLeft;
    public int Age;

    /// <summary>It is a special rule of the round, and adds nothing to what he has by himself.</summary>
    public bool IsOfRound;

    /// <summary>How it is shown; null if it is not.</summary>
    public BattleAura Look;
}
