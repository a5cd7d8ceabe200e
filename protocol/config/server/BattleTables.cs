namespace Korvo.Protocol;

/// <summary>All that decides a battle besides the fighters' own numbers.</summary>
public sealed class BattleTables
{
    /// <summary>The arena of those who fight each other.</summary>
    public const string Tournament = "tournament";

    /// <summary>The halls of the tower.</summary>
    public const string Tower = "tower";

    /// <summary>
    /// By <see cref="Tournament"/>, <see cref="Tower"/>, the id of the campaign, or the boss who lives there.
    /// </summary>
    public Dictionary<string, ArenaTemplate> Arenas = [];

    /// <summary>How each role fights, by its id.</summary>
    public Dictionary<string, FightingStyle> Styles = [];

    /// <summary>The abilities of the monsters and types of weapon that do not attack as their role does.</summary>
    public Dictionary<string, string> Attacks = [];

    public Dictionary<string, List<PerkEffect>> Perks = [];

    /// <summary>What a spell does to those in its circle.</summary>
    public Dictionary<string, List<PerkEffect>> Spells = [];

    /// <summary>
    /// How what lasts on a fighter is shown. The first aura of a deed is its usual one; a deed without an aura is not
    /// shown.
    /// </summary>
    public List<BattleAura> Auras = [];

    /// <summary>The special rule of a mission, by its id.</summary>
    public Dictionary<string, BattleModification> Modifications = [];

    /// <summary>The faces that players may show each other.</summary>
    public List<string> Emoticons = [];

    /// <summary>What a player is expected to bring into each mission of the story.</summary>
    public Dictionary<string, Expectation> Expectations = [];

    /// <summary>The factor of a blow at a class that one beats.</summary>
    public float Advantage;

    /// <summary>The factor of a critical blow.</summary>
    public float Critical;

    /// <summary>The armour that halves a blow.</summary>
    public float HalvingArmour;

    /// <summary>The share of their health that survivors get back between two rounds.</summary>
    public float Breather;

    public float EnergyPerSecond;
    public float EnergyPerBlow;
    public float BossSize;
    public int RoundSeconds;
    public int PlacingSeconds;

    /// <summary>Between players healing does less and less from one second of a fight to the other, and then nothing.</summary>
    public int HealingTires;

    /// <inheritdoc cref="HealingTires"/>
    public int HealingEnds;
}

/// <summary>A scene, and the fields that are laid out in it.</summary>
public sealed class ArenaTemplate
{
    public string Scene;
    public List<ArenaMap> Maps = [];
}

/// <summary>One field, as an invitation describes it to team one.</summary>
public sealed class ArenaMap
{
    public const int Width = 12;
    public const int Height = 8;
    public const float CellSize = 1.3f;

    /// <summary>The types of the cells, by x and then by y.</summary>
    public int[][] Cells;
    public string Props;
}

/// <summary>How a role fights.</summary>
public sealed class FightingStyle
{
    public string Class;
    public string Attack;

    /// <summary>The role's own corner of the triangle.</summary>
    public string Corner;

    /// <summary>The corner that the role beats.</summary>
    public string Beats;

    /// <summary>
    /// How far he strikes, in cells. It only counts for a hero whose weapon has given him another role than his own.
    /// </summary>
    public int Reach;

    /// <summary>In percent.</summary>
    public float Dodge;
    public bool Heals;
    public bool IsMagic;
}

/// <summary>
/// What a player is expected to bring to a mission. No rule reads it: the missions are balanced against it.
/// </summary>
public sealed class Expectation
{
    /// <summary>With gear that is so many missions old, a mission should be too hard.</summary>
    public const int Outdated = 5;

    /// <summary>The level that every hero is expected to have.</summary>
    public int Level;

    /// <summary>What each hero is expected to wear now, as templates.</summary>
    public Dictionary<string, List<string>> Gear = [];

    /// <summary>What each hero was expected to wear so many missions ago, or when he joined.</summary>
    public Dictionary<string, List<string>> OldGear = [];
}
