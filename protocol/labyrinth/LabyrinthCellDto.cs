namespace Korvo.Game.Labyrinth;

/// <summary>A cell of the labyrinth, and what waits in it.</summary>
public sealed class LabyrinthCellDto
{
    public string Id;
    public int PosX;
    public int PosY;
    public LayrinthCellType CellType;
    public string TileSet;
    public CellState State;
    public List<ShortItemDto> Rewards;
    public List<LabyrinthCharacterDto> Units;
    public List<ShortItemDto> Cost;
    public List<BountyDto> Bounties;
    public LabyrinthMisionDTO Mission;
    public bool IsCage;
}

/// <summary>An advantage that the squad carries through the labyrinth.</summary>
public sealed class BountyDto
{
    public string TemplateId;
    public string VisualId;
    public string PerkId;
    public List<CharacteristicModel> Characteristics;

    /// <summary>The classes of heroes that it suits; none means all.</summary>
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
