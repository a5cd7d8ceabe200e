namespace Korvo.Protocol;

/// <summary>What the labyrinths are made of.</summary>
public sealed class LabyrinthTables
{
    /// <summary>All labyrinths, the easiest first.</summary>
    public List<LabyrinthTemplate> Labyrinths = [];
    public List<LabyrinthCellTerms> Cells = [];
    public List<BountyTemplate> Bounties = [];
}

/// <summary>One labyrinth, which is laid out anew for each run.</summary>
public sealed class LabyrinthTemplate
{
    public string Id;

    /// <summary>The mission whose victory opens it.</summary>
    public string After;
    public int Columns;

    /// <summary>How long a run is open.</summary>
    public int Seconds;

    /// <summary>The level of the enemies in the first column.</summary>
    public int FirstLevel;

    /// <summary>The level of the enemies in the last column.</summary>
    public int LastLevel;

    /// <summary>Whoever may stand in a battle of each kind; one of them is drawn.</summary>
    public Dictionary<BattleDifficult, List<List<MissionEnemyDto>>> Enemies = [];

    /// <summary>Heroes who wait in tents.</summary>
    public List<string> Hirelings = [];

    /// <summary>Monsters who wait in cages.</summary>
    public List<string> Captives = [];

    public List<ChanceShortItemDto> Chest = [];
    public List<ChanceShortItemDto> LastChest = [];

    /// <summary>The price of one healing.</summary>
    public List<ShortItemDto> HealCost = [];
    public List<string> TileSets = [];
}

/// <summary>How often a kind of cell is laid out, and what it costs to enter it.</summary>
public sealed class LabyrinthCellTerms
{
    public LayrinthCellType Type;
    public BattleDifficult Difficulty;
    public bool IsCage;
    public int Weight;
    public List<ShortItemDto> Price = [];
}

/// <summary>An advantage that the squad can carry away from a relic.</summary>
public sealed class BountyTemplate
{
    public string Id;
    public string Perk;

    /// <summary>The classes that it suits; none means all.</summary>
    public List<string> Classes = [];

    /// <summary>What it adds to a hero, for each level of the enemies in the first column.</summary>
    public List<CharacteristicModel> Gains = [];
}
