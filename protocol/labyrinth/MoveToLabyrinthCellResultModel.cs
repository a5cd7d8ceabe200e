/*
 * Holds the replies to labyrinth actions as plain lists. The classes share no base below
 * RemoteModel, so code that applies cells, units or items has to handle each reply type
 * separately.
 */
namespace Korvo.Game.Labyrinth;

/// <summary>The reply to entering or using a cell. It contains only the cells that have changed.</summary>
public sealed class MoveToLabyrinthCellResultModel : RemoteModel
{
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> Units;
    public List<InventoryItemDto> AddedItems;
    public List<InventoryItemDto> SpentItems;
}

/// <summary>
/// Has no Units or AddedItems, so this reply can report changed cells and spent items but no change
/// to the squad.
/// </summary>
public sealed class MoveToBattleLabyrinthCellResultModel : RemoteModel
{
    public List<LabyrinthCellDto> Cells;
    public List<InventoryItemDto> SpentItems;
}

public sealed class UnitResultModel : RemoteModel
{
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> Units;
}

public sealed class AddBountyResultModel : RemoteModel
{
    public List<LabyrinthCellDto> Cells;
    public List<LabyrinthCharacterDto> Units;
    public List<BountyDto> Bounties;
}

/// <summary>
/// Has no cell list: a heal reports units and the items spent on it.
/// </summary>
public sealed class HealLabyrinthUnitResultModel : RemoteModel
{
    public List<LabyrinthCharacterDto> Units;
    public List<InventoryItemDto> SpentItems;
}
