namespace Korvo.Game.Labyrinth;

/// <summary>Creates a cell from a record, according to its type.</summary>
public sealed class LabyrinthFactory(
    EmptyLabyrinthCell.Factory emptyFactory,
    FreeLabyrinthCell.Factory freeFactory,
    BattleLabyrinthCell.Factory battleFactory,
    RelicLabyrinthCell.Factory relicFactory,
    RewardLabyrinthCell.Factory rewardFactory,
    ResurrectLabyrinthCell.Factory resurrectFactory,
    SquadLabyrinthCell.Factory squadFactory,
    FountainLabyrinthCell.Factory fountainFactory
)
{
    /// <summary>
    /// Creates a cell. The start becomes a free cell, and so do cells of a type that this version of the client does
    /// not know.
    /// </summary>
    public LabyrinthCell CreateCell(LabyrinthCellDto record) =>
        record.CellType switch
        {
            LayrinthCellType.empty => emptyFactory.Create(record),
            LayrinthCellType.battle => battleFactory.Create(record),
            LayrinthCellType.reward => rewardFactory.Create(record),
            LayrinthCellType.bounty => relicFactory.Create(record),
            LayrinthCellType.unit => squadFactory.Create(record),
            LayrinthCellType.resurrection => resurrectFactory.Create(record),
            LayrinthCellType.fountain => fountainFactory.Create(record),
            _ => freeFactory.Create(record),
        };
}
