namespace Korvo.LocalServer;

using Korvo.Settings.Models;

/// <summary>
/// A hero or a monster as he goes into a battle. It never changes, and holds nothing of a player's documents.
/// </summary>
public sealed record Fighter
{
    public string Id { get; init; } = "";
    public string VisualId { get; init; } = "";

    /// <summary>What a hero wears; empty for a monster.</summary>
    public List<BattleVisualDto> Looks { get; init; } = [];
    public int Level { get; init; }
    public Rarity Rarity { get; init; }
    public int Power { get; init; }
    public bool IsBoss { get; init; }

    /// <summary>How much larger than usual the client shows him.</summary>
    public float Size { get; init; } = 1;

    /// <summary>How many cells on each side of his own he covers too. Whoever covers any never walks.</summary>
    public int Girth { get; init; }

    /// <summary>
    /// He cannot be felled: whoever takes all his health has burst one of his skins, and meets the next.
    /// </summary>
    public bool HasManySkins { get; init; }

    public required FightingStyle Style { get; init; }

    /// <summary>The ability with which the client shows his blows.</summary>
    public string Attack { get; init; } = "";

    /// <summary>In cells. Who reaches further than the next one shoots.</summary>
    public int Reach { get; init; } = 1;

    public int Health { get; init; }

    /// <summary>What he lacks of it when the battle begins.</summary>
    public int Wounds { get; init; }
    public float DamageMin { get; init; }
    public float DamageMax { get; init; }
    public float Healing { get; init; }
    public float Armour { get; init; }

    /// <summary>The share of a foe's armour that does not count.</summary>
    public float Piercing { get; init; }

    /// <summary>In percent.</summary>
    public float Critical { get; init; }

    /// <summary>How many steps of the simulation a blow and the way to the next cell take.</summary>
    public float StepsPerBlow { get; init; } = 10;

    /// <inheritdoc cref="StepsPerBlow"/>
    public float StepsPerCell { get; init; } = 5;

    public List<PerkEffect> Effects { get; init; } = [];

    /// <summary>The ability with which the client shows his skill; empty without one.</summary>
    public string Skill { get; init; } = "";

    /// <summary>The energy that his skill takes, and the steps until it can be used again; 0 without a skill.</summary>
    public float SkillEnergy { get; init; }

    /// <inheritdoc cref="SkillEnergy"/>
    public int SkillRest { get; init; }

    /// <summary>His skill comes with a blow, and not, or not only, by a gesture.</summary>
    public bool StrikesWithSkill => Effects.Exists(effect => effect.When == Occasion.SkillHit);

    public bool IsHero => Looks.Count > 0;
    public bool IsShooter => Reach > 1;

    public bool Beats(Fighter other) => Style.Beats != null && Style.Beats == other.Style.Corner;
}
