namespace Korvo.Protocol;

/// <summary>All rules of battles, apart from the values of the units.</summary>
public sealed class BattleTables
{
    /// <summary>The id of the arena for battles between players.</summary>
    public const string Tournament = "tournament";

    /// <summary>The id of the arena in the tower.</summary>
    public const string Tower = "tower";

    /// <summary>
    /// The arenas, by <see cref="Tournament"/>, <see cref="Tower"/>, a campaign's id, or a clan boss's arena.
    /// </summary>
    public Dictionary<string, ArenaTemplate> Arenas = [];

    /// <summary>How the heroes and monsters of each role fight, by the id of the role.</summary>
    public Dictionary<string, FightingStyle> Styles = [];

    /// <summary>The ability for attacks, by monster or weapon type. If missing, the role's ability is used.</summary>
    public Dictionary<string, string> Attacks = [];

    public Dictionary<string, List<PerkEffect>> Perks = [];

    /// <summary>What each spell does to the units in its radius.</summary>
    public Dictionary<string, List<PerkEffect>> Spells = [];

    /// <summary>The auras that show lasting effects. The first aura for a kind of effect is the default.</summary>
    public List<BattleAura> Auras = [];

    /// <summary>The special rules of missions, by the id of the mission.</summary>
    public Dictionary<string, BattleModification> Modifications = [];

    /// <summary>The emoticons that players can send in a battle.</summary>
    public List<string> Emoticons = [];

    /// <summary>The heroes that a player is expected to have in each mission of the story.</summary>
    public Dictionary<string, Expectation> Expectations = [];

    /// <summary>The factor for damage to a class that the attacker's class beats.</summary>
    public float Advantage;

    /// <summary>The factor for the damage of critical hits.</summary>
    public float Critical;

    /// <summary>The armour that halves damage.</summary>
    public float HalvingArmour;

    /// <summary>The fraction of their health that survivors get back between two rounds.</summary>
    public float Breather;

    public float EnergyPerSecond;
    public float EnergyPerBlow;
    public float BossSize;
    public int RoundSeconds;
    public int PlacingSeconds;

    /// <summary>In battles between players, healing becomes weaker from this second of a fight on.</summary>
    public int HealingTires;

    /// <summary>In battles between players, healing has no effect from this second of a fight on.</summary>
    public int HealingEnds;
}

/// <summary>A scene for battles, and the maps that are used in it.</summary>
public sealed class ArenaTemplate
{
    public string Scene;
    public List<ArenaMap> Maps = [];
}

/// <summary>A map for battles, as the invitation describes it to the first team.</summary>
public sealed class ArenaMap
{
    public const int Width = 12;
    public const int Height = 8;
    public const float CellSize = 1.3f;

    /// <summary>The <c>CellType</c> of each cell, by X and then by Y.</summary>
    public int[][] Cells;
    public string Props;
}

/// <summary>The attacks, strengths and weaknesses of a role.</summary>
public sealed class FightingStyle
{
    public string Class;
    public string Attack;

    /// <summary>The role's group in the triangle "blades", "shooters" and "guardians".</summary>
    public string Corner;

    /// <summary>The group that is at a disadvantage against this role.</summary>
    public string Beats;

    /// <summary>The attack range in cells, for heroes who have this role only because of their weapon.</summary>
    public int Reach;

    /// <summary>In percent.</summary>
    public float Dodge;
    public bool Heals;
    public bool IsMagic;
}

/// <summary>What a player is expected to have in a mission. Only used for balancing, not in the game itself.</summary>
public sealed class Expectation
{
    /// <summary>With gear from this many missions earlier, a mission should be too hard.</summary>
    public const int MissionsUntilOutdated = 5;

    /// <summary>The level that every hero is expected to have.</summary>
    public int Level;

    /// <summary>The items that each hero is expected to wear, by the id of the hero.</summary>
    public Dictionary<string, List<string>> Gear = [];

    /// <summary>
    /// What each hero was expected to wear <see cref="MissionsUntilOutdated"/> missions ago, or when he joined.
    /// </summary>
    public Dictionary<string, List<string>> OldGear = [];
}
