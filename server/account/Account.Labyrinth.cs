namespace Korvo.LocalServer;

public sealed partial class Account
{
    internal LabyrinthRun Labyrinth => Get<LabyrinthRun>();
}

/// <summary>The player's run through the labyrinth.</summary>
sealed class LabyrinthRun
{
    /// <summary>The id of this run; null before the first run.</summary>
    public string? Uid;
    public string Template = "";
    public long FinishDate;
    public bool IsStarted;

    /// <summary>All cells, column by column.</summary>
    public List<LabyrinthRunCell> Places = [];
    public List<SquadMember> Squad = [];

    /// <summary>The ids of the bounties that the squad has collected.</summary>
    public List<string> Bounties = [];
}

/// <summary>A cell of the labyrinth. Fields that do not apply to its kind are empty.</summary>
sealed class LabyrinthRunCell
{
    public required string Id;
    public required string TileSet;
    public int Column;
    public int Row;
    public LayrinthCellType Kind;
    public CellState State;
    public List<ShortItemDto> Price = [];
    public List<ShortItemDto> Chest = [];
    public bool IsCage;

    /// <summary>The level of the enemies or recruits in this cell.</summary>
    public int Level;
    public BattleDifficult Difficulty;
    public List<MissionEnemyDto> Enemies = [];

    /// <summary>The ids of the heroes or monsters that the player can recruit here.</summary>
    public List<string> Strangers = [];

    /// <summary>The ids of the bounties that the player can choose from here.</summary>
    public List<string> Bounties = [];
}

/// <summary>
/// A member of the squad. The player's heroes keep the state that they had at the start of the run. Recruits are
/// created from the tables.
/// </summary>
sealed class SquadMember
{
    public required string Id;
    public int Number;
    public int Health;
    public PlayerUnitDto? Hero;
    public List<InventoryItemDto> Worn = [];

    /// <summary>The template id of a recruited hero or monster; null for the player's own heroes.</summary>
    public string? Stranger;
    public int Level;
}
