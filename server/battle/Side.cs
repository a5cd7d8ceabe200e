namespace Korvo.LocalServer;

/// <summary>A player in the course of one battle.</summary>
public sealed class Side(Party party, BattleTeamEnum team)
{
    public Party Party => party;
    public BattleTeamEnum Team => team;
    public List<Combatant> Heroes { get; } = party.Heroes.ConvertAll(hero => new Combatant(hero, team));

    /// <summary>He has placed his heroes for this round.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>His battle socket is open.</summary>
    internal bool HasEntered;

    /// <summary>His client shows the arena, and so can take snapshots.</summary>
    internal bool IsWatching;

    /// <summary>The key with which he has entered, by which his client knows the battle.</summary>
    internal string Key;
}
