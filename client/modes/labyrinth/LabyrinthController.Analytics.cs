/*
 * Builds text summaries of the run and sends them as analytics events. ReportGeneration describes
 * the squad and the bosses at the start, while the reports on moves, heroes, resurrections and
 * bounties all pass through ReportChoice, which adds the squad's losses and the cells that were
 * passed over. Those reports read LabyrinthEntity after a reply has been merged into it, so they
 * must be called after the cells and units are updated. ReportHealing is the exception and needs
 * the state before the reply.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Game.DTO;
using Korvo.Logging;

// Analytics: the cells, heroes and bounties that the player chooses, and the alternatives.
public sealed partial class LabyrinthController
{
    static PrecreatedLogs Events => VantorLog.PrecreatedLogs;

    void ReportGeneration()
    {
        // Takes the first boss of each boss cell, in the order of the cells. DefaultIfEmpty keeps
        // the list from being empty, so the reads of the first and last entry below cannot fail.
        // With a single boss cell, both reads give the same id.
        var bosses = (_labyrinthData.Cells ?? [])
            .Where(cell => cell is { CellType: LayrinthCellType.battle, Mission.BattleDifficult: BattleDifficult.boss })
            .Select(cell => (cell.Mission.Enemies ?? []).Find(enemy => enemy.IsBoss)?.VisualId ?? "")
            .DefaultIfEmpty("")
            .ToList();
        // Units that the storage does not know are dropped here, because the next step reads their
        // artifact slots without a null check.
        var squad = LabyrinthEntity
            .PlayerUnits.Where(unit => unitStorage.GetBattleUnitByTemplateId(unit.TemplateId) != null)
            .ToList();
        var worn = squad.ConvertAll(unit =>
            unitStorage
                .GetBattleUnitByTemplateId(unit.TemplateId)
                .ArtifactSlots.Values.Select(slot => slot.Artifact)
                .OfType<ItemArtifact>()
                .ToList()
        );
        Events.SendLabyrinthGeneration(
            _labyrinthData.Id,
            $"{_labyrinthData.Level}",
            unitStorage.UnitsPowerForDeck,
            bosses[0],
            bosses[^1],
            string.Concat(squad.Select(unit => $"{unit.TemplateId},{unit.ClassRole?.UnitClass},{unit.GearScore};")),
            JoinIds(item => item.IsHaveRune ? item.RuneId : null),
            JoinIds(item => item.IsHaveEnchant ? item.EnchantId : null)
        );

        // Ends each id with a comma and each unit with a semicolon, so units without ids keep
        // their place. If the first unit has the ids a and b and the second has none, the result
        // is "a,b,;;".
        string JoinIds(Func<ItemArtifact, string> idOf) =>
            string.Concat(
                worn.Select(items =>
                    string.Concat(items.Select(idOf).Where(id => id != null).Select(id => id + ",")) + ";"
                )
            );
    }

    void ReportMove(LabyrinthCell cell)
    {
        // The squad enters a cell with enemies only after the victory, so it is still in the previous cell.
        var previous = cell is BattleLabyrinthCell ? LabyrinthEntity.GetCurrentCell() : LabyrinthEntity.PreviousCell;
        ReportChoice(cell, DescribeCell(cell), previous);
    }

    void ReportHero(LabyrinthCell cell, string templateId)
    {
        var offered = (cell as SquadLabyrinthCell)?.CellUnits ?? [];
        ReportChoice(
            cell,
            $"{cell.CellType}",
            LabyrinthEntity.PreviousCell,
            hero: DescribeUnits(offered.Where(unit => unit.TemplateId == templateId)),
            otherHeroes: DescribeUnits(offered.Where(unit => unit.TemplateId != templateId))
        );
    }

    /// <summary>
    /// The caller passes wasDead because the unit has already been updated by now. For a unit that
    /// was only wounded, the resurrected text stays empty.
    /// </summary>
    void ReportResurrection(LabyrinthCell cell, LabyrinthUnit unit, bool wasDead) =>
        ReportChoice(
            cell,
            $"{cell.CellType}",
            LabyrinthEntity.PreviousCell,
            resurrected: wasDead ? DescribeUnits([unit]) : "",
            notResurrected: DescribeUnits(LabyrinthEntity.PlayerUnits.Where(other => other != unit && other.IsDead))
        );

    void ReportBounty(LabyrinthCell cell, string templateId) =>
        ReportChoice(
            cell,
            $"{cell.CellType}",
            LabyrinthEntity.PreviousCell,
            bounty: templateId,
            otherBounties: string.Concat(
                ((cell as RelicLabyrinthCell)?.Bounties ?? [])
                    .Where(bounty => bounty.TemplateId != templateId)
                    .Select(bounty => bounty.TemplateId + ";")
            )
        );

    void ReportHealing(LabyrinthUnit unit) =>
        Events.PhoenixBloodUsing(
            LabyrinthEntity.GetCurrentCell()?.GetCellPosition().X ?? 0,
            DescribeUnits([unit]),
            unit.IsDead ? "resurrection" : "heal"
        );

    void ReportChoice(
        LabyrinthCell cell,
        string kind,
        LabyrinthCell previous,
        string hero = "",
        string otherHeroes = "",
        string resurrected = "",
        string notResurrected = "",
        string bounty = "",
        string otherBounties = ""
    )
    {
        // Counted after the reply, so a unit that has just been resurrected is among the living.
        // In a squad of 4 with 1 dead, the event gets 3 and 1.
        int dead = LabyrinthEntity.PlayerUnits.Count(unit => unit.IsDead);
        Events.SendLabyrinthSelectedCell(
            cell.GetCellPosition().X,
            kind,
            GetNotSelectedCellTypes(cell, previous),
            LabyrinthEntity.PlayerUnits.Count - dead,
            dead,
            hero,
            otherHeroes,
            resurrected,
            notResurrected,
            bounty,
            otherBounties
        );
    }

    /// <summary>Returns the types of the other cells that the squad could have entered from the previous one.</summary>
    string GetNotSelectedCellTypes(LabyrinthCell current, LabyrinthCell previous)
    {
        // Without a previous cell there is nothing to compare with, so no alternatives are
        // reported.
        if (previous == null)
            return "";

        // The squad can go one column forward, to the same row or a neighbouring one. Positions
        // count from 1 but the array from 0, and its row comes first. From x = 2, y = 3 the
        // candidates are rows 2 to 4 of column 3, read as [1, 2], [2, 2] and [3, 2].
        var (x, y) = previous.GetCellPosition();
        return string.Concat(
            new[] { y - 1, y, y + 1 }
                .Where(row => LabyrinthEntity.IsCellWithCoordExists(x + 1, row))
                .Select(row => LabyrinthEntity.LabyrinthCells[row - 1, x])
                .Where(cell =>
                    cell != current && cell.CellType is not (LayrinthCellType.empty or LayrinthCellType.free)
                )
                .Select(DescribeCell)
        );
    }

    static string DescribeCell(LabyrinthCell cell) =>
        cell is BattleLabyrinthCell battle ? $"{cell.CellType}_{battle.BattleDifficult};" : $"{cell.CellType};";

    static string DescribeUnits(IEnumerable<LabyrinthUnit> units) =>
        string.Concat(units.Select(unit => $"{unit.TemplateId};{unit.ClassRole?.UnitClass};{unit.GearScore};"));
}
