namespace Korvo.Protocol;

/// <summary>How the client is told of what lasts on a fighter.</summary>
public sealed class BattleAura
{
    /// <summary>The id of its look.</summary>
    public string Id;
    public Deed Deed;

    /// <summary>What the client does about it, besides showing it; may be null.</summary>
    public string Tag;

    /// <summary>The ability that shows each of its ticks.</summary>
    public string Tick;
}

/// <summary>A rule that only some rounds have: effects on all who fight in them, from their beginning.</summary>
public sealed class BattleModification
{
    public string Id;
    public List<PerkEffect> Effects = [];

    /// <summary>It holds from this round on; the first is 0.</summary>
    public int FirstRound;
}
