namespace Korvo.Game.Labyrinth;

/// <summary>The player's run through the labyrinth.</summary>
public sealed class LabyrinthData
{
    public bool IsLabyrinthDisabled;
    public bool IsStarted;
    public long FinishDate;
    public long FakeFinishDate;
    public string Uid;
    public string Id;
    public int Level;
    public int RowCount;
    public int ColumnCount;
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> UsedCharacters;
    public List<BountyDto> ActiveBounties;
    public List<ShortItemDto> HealCost;
}
