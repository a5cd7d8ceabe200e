namespace Korvo.Game.Labyrinth;

/// <summary>The player's run through the labyrinth.</summary>
public sealed class LabyrinthData
{
    public bool IsLabyrinthDisabled,
        IsStarted;
    public long FinishDate,
        FakeFinishDate;
    public string Uid,
        Id;
    public int Level,
        RowCount,
        ColumnCount;
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> UsedCharacters;
    public List<BountyDto> ActiveBounties;
    public List<ShortItemDto> HealCost;
}
