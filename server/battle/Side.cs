namespace Korvo.LocalServer;

/// <summary>The state of one player during a battle.</summary>
public sealed class Side(Party party, BattleTeamEnum team)
{
    public Party Party => party;
    public BattleTeamEnum Team => team;
    public List<BattleUnit> Heroes { get; } = party.Heroes.ConvertAll(hero => new BattleUnit(hero, team));

    /// <summary>The slots of the player's deck that contain a spell.</summary>
    public List<SpellCard> Spells { get; } = party.Spells.ConvertAll(spell => new SpellCard(spell));

    /// <summary>How often each spell was cast, by its id. Slots with the same spell share this count.</summary>
    public Dictionary<string, int> CastCounts { get; } = [];

    public int GetRemainingCasts(SpellCard card) => card.Spell.Count - CastCounts.GetValueOrDefault(card.Spell.Id);

    /// <summary>Whether the player has finished placing his heroes for this round.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>Whether the player's battle socket is open.</summary>
    internal bool HasEntered;

    /// <summary>Whether the player's client shows the arena, and can therefore receive snapshots.</summary>
    internal bool IsWatching;

    /// <summary>The key with which the player entered the battle. His client uses it as the battle's id.</summary>
    internal string? InviteKey;
}

/// <summary>The state of one spell slot during a battle.</summary>
public sealed class SpellCard(Spell spell)
{
    public Spell Spell => spell;

    /// <summary>The number of fight steps until the slot can be used again.</summary>
    public int CooldownSteps { get; internal set; }

    /// <summary>The casts of this round. Each is a unit outside the grid, which counts damage and targets.</summary>
    internal List<BattleUnit> Casts { get; } = [];
}
