namespace Korvo.Game.Labyrinth;

/// <summary>A cell of the labyrinth, with its enemies, rewards or offers.</summary>
public sealed class LabyrinthCellDto
{
    public string Id;
    public int PosX;
    public int PosY;
    public LayrinthCellType CellType;
    public string TileSet;
    public CellState State;
    public List<ShortItemDto> Rewards;

    /// <summary>The units that can join the squad here. The player chooses one.</summary>
    public List<LabyrinthCharacterDto> Units;

    /// <summary>The price of entering the cell.</summary>
    public List<ShortItemDto> Cost;
    public List<BountyDto> Bounties;
    public LabyrinthMisionDTO Mission;

    /// <summary>If true, the units are monsters in a cage instead of heroes in a tent.</summary>
    public bool IsCage;
}

/// <summary>A bonus that the squad keeps until the end of the run.</summary>
public sealed class BountyDto
{
    public string TemplateId;
    public string VisualId;
    public string PerkId;
    public List<CharacteristicModel> Characteristics;

    /// <summary>The classes of the units that the bonus strengthens; empty for all.</summary>
    public List<string> CompatibleRoles;
}

public sealed class LabyrinthMisionDTO
{
    public string Id;
    public List<MissionEnemyDto> Enemies;
    public List<string> SceneIds;
    public int Power;
    public BattleDifficult BattleDifficult;
    public int NumberOfRounds;
    public List<ChanceShortItemDto> PossibleItems = [];
}
