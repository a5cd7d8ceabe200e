namespace Korvo.LocalServer;

/// <summary>A player in the course of one battle.</summary>
public sealed class Side(Party party, BattleTeamEnum team)
{
    public Party Party => party;
    public BattleTeamEnum Team => team;
    public List<Combatant> Heroes { get; } = party.Heroes.ConvertAll(hero => new Combatant(hero, team));

    /// <summary>The slots of his deck that hold a spell.</summary>
    public List<SpellCard> Spells { get; } = party.Spells.ConvertAll(spell => new SpellCard(spell));

    /// <summary>How many he has cast of each spell, by its id. Slots with the same spell share its count.</summary>
    public Dictionary<string, int> Cast { get; } = [];

    public int LeftOf(SpellCard card) => card.Spell.Count - Cast.GetValueOrDefault(card.Spell.Id);

    /// <summary>The player has placed his heroes for this round.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>The player's battle socket is open.</summary>
    internal bool HasEntered;

    /// <summary>His client shows the arena, and so can take snapshots.</summary>
    internal bool IsWatching;

    /// <summary>The key with which he has entered, by which his client knows the battle.</summary>
    internal string? Key;
}

/// <summary>A slot with a spell in the course of a battle.</summary>
public sealed class SpellCard(Spell spell)
{
    public Spell Spell => spell;

    /// <summary>Steps of the fight until it can be used again.</summary>
    public int Resting { get; internal set; }

    /// <summary>What it has done in this round: each cast is a combatant of its own, who is not on the field.</summary>
    internal List<Combatant> Casts { get; } = [];
}
