namespace Korvo.LocalServer;

using Korvo.Settings.Models;

/// <summary>The values with which a hero or monster enters a battle. They do not change during it.</summary>
public sealed record Fighter
{
    public string Id { get; init; } = "";
    public string VisualId { get; init; } = "";

    /// <summary>The visuals of a hero's items; empty for a monster.</summary>
    public List<BattleVisualDto> Looks { get; init; } = [];
    public int Level { get; init; }
    public Rarity Rarity { get; init; }
    public int Power { get; init; }
    public bool IsBoss { get; init; }

    /// <summary>The scale of the model; 1 is normal.</summary>
    public float Size { get; init; } = 1;

    /// <summary>How many cells the fighter covers on each side of its own cell. If not 0, it never moves.</summary>
    public int Girth { get; init; }

    /// <summary>If true, the fighter cannot die. One of its skins bursts instead, and its health is restored.</summary>
    public bool HasManySkins { get; init; }

    public required FightingStyle Style { get; init; }

    /// <summary>The id of the ability that the client shows for the fighter's attacks.</summary>
    public string Attack { get; init; } = "";

    /// <summary>In cells. A fighter with a reach of more than 1 shoots.</summary>
    public int Reach { get; init; } = 1;

    public int Health { get; init; }

    /// <summary>The health that is missing when the battle starts.</summary>
    public int Wounds { get; init; }
    public float DamageMin { get; init; }
    public float DamageMax { get; init; }
    public float Healing { get; init; }
    public float Armour { get; init; }

    /// <summary>The share of the target's armour that is ignored, from 0 to 1.</summary>
    public float Piercing { get; init; }

    /// <summary>The chance of a critical hit, in percent.</summary>
    public float Critical { get; init; }

    /// <summary>How many steps of the simulation one attack takes.</summary>
    public float StepsPerBlow { get; init; } = 10;

    /// <summary>How many steps of the simulation a move to the next cell takes.</summary>
    public float StepsPerCell { get; init; } = 5;

    public List<PerkEffect> Effects { get; init; } = [];

    /// <summary>The id of the ability that the client shows for the skill; empty without a skill.</summary>
    public string Skill { get; init; } = "";

    /// <summary>The energy that the skill needs; 0 without a skill.</summary>
    public float SkillEnergy { get; init; }

    /// <summary>How many steps must pass until the skill can be used again; 0 without a skill.</summary>
    public int SkillRest { get; init; }

    /// <summary>Whether the skill has effects that come with an ordinary attack instead of its own animation.</summary>
    public bool StrikesWithSkill => Effects.Exists(effect => effect.When == EffectTrigger.SkillHit);

    public bool IsHero => Looks.Count > 0;
    public bool IsShooter => Reach > 1;

    public bool HasAdvantageOver(Fighter other) => Style.Beats != null && Style.Beats == other.Style.Corner;
}
