namespace Korvo.Protocol;

/// <summary>The labyrinths, and what their cells can contain.</summary>
public sealed class LabyrinthTables
{
    /// <summary>The labyrinths, starting with the easiest one.</summary>
    public List<LabyrinthTemplate> Labyrinths = [];
    public List<LabyrinthCellTerms> Cells = [];
    public List<BountyTemplate> Bounties = [];
}

/// <summary>A labyrinth. Its cells are generated again for each run.</summary>
public sealed class LabyrinthTemplate
{
    public string Id;

    /// <summary>The id of the mission that the player must win to open the labyrinth.</summary>
    public string After;
    public int Columns;

    /// <summary>The duration of a run in seconds.</summary>
    public int Seconds;

    /// <summary>The level of the enemies in the first column.</summary>
    public int FirstLevel;

    /// <summary>The level of the enemies in the last column.</summary>
    public int LastLevel;

    /// <summary>The possible enemies, by the difficulty of the battle. Each battle has one of these groups.</summary>
    public Dictionary<BattleDifficult, List<List<MissionEnemyDto>>> Enemies = [];

    /// <summary>The heroes that tents offer first.</summary>
    public List<string> Hirelings = [];

    /// <summary>The monsters that cages offer.</summary>
    public List<string> Captives = [];

    public List<ChanceShortItemDto> Chest = [];
    public List<ChanceShortItemDto> LastChest = [];

    /// <summary>The price for healing one unit.</summary>
    public List<ShortItemDto> HealCost = [];
    public List<string> TileSets = [];
}

/// <summary>How often a kind of cell occurs, and the price of entering it.</summary>
public sealed class LabyrinthCellTerms
{
    public LayrinthCellType Type;
    public BattleDifficult Difficulty;
    public bool IsCage;
    public int Weight;
    public List<ShortItemDto> Price = [];
}

/// <summary>A bonus that a relic can offer to the squad.</summary>
public sealed class BountyTemplate
{
    public string Id;
    public string Perk;

    /// <summary>The classes of the units that get the bonus; empty for all.</summary>
    public List<string> Classes = [];

    /// <summary>The characteristics that the bonus adds, for each level of the enemies in the first column.</summary>
    public List<CharacteristicModel> Gains = [];
}
