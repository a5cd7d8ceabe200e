namespace Korvo.Game.Labyrinth;

/// <summary>The player's run through the labyrinth.</summary>
public sealed class LabyrinthData
{
    public bool IsLabyrinthDisabled;
    public bool IsStarted;

    /// <summary>The end of the run, in Unix seconds.</summary>
    public long FinishDate;

    /// <summary>The end that the client shows to the player, in Unix seconds.</summary>
    public long FakeFinishDate;
    public string Uid;
    public string Id;
    public int Level;

    /// <summary>The highest <see cref="LabyrinthCellDto.PosX"/> of the cells. The start has 1.</summary>
    public int RowCount;
    public int ColumnCount;
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> UsedCharacters;
    public List<BountyDto> ActiveBounties;
    public List<ShortItemDto> HealCost;
}
