namespace Korvo.Protocol;

/// <summary>The aura with which the client shows a lasting effect on a unit.</summary>
public sealed class BattleAura
{
    /// <summary>The id of the aura, its icon and its effects.</summary>
    public string Id;
    public EffectKind Kind;

    /// <summary>One of the <see cref="AuraTags"/> if it changes how the unit moves or looks, otherwise null.</summary>
    public string Tag;

    /// <summary>The ability that shows what the aura does every second; null if nothing is shown.</summary>
    public string Tick;
}

/// <summary>A special rule of some rounds: effects on all units from the start of the round.</summary>
public sealed class BattleModification
{
    public string Id;
    public List<PerkEffect> Effects = [];

    /// <summary>The first round in which the rule applies, counted from 0.</summary>
    public int FirstRound;
}
