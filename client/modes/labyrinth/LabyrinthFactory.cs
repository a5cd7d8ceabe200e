namespace Korvo.Game.Labyrinth;

/// <summary>Makes the cell that a record describes.</summary>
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
    /// <summary>The start, and whatever a newer server may invent, is a plain piece of the way.</summary>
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
