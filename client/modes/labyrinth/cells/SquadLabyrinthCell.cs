/*
 * Builds the units on offer from the cell's record at construction, through the unit factory, and
 * keeps them in one list.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>A tent or a cage with several units, one of whom can join the squad.</summary>
public sealed partial class SquadLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage,
    LabyrinthUnit.Factory unitFactory
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    const bool IsPortraitSaved = false;

    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;
    public bool IsCage { get; } = record.IsCage;
    /// <summary>
    /// A missing list counts as empty. OfType drops any null from the factory, so indexes may
    /// differ from the record's: three records with one null result give two units.
    /// </summary>
    public List<LabyrinthUnit> CellUnits { get; } =
    [.. (record.Units ?? []).Select(unit => unitFactory.Create(unit, IsPortraitSaved)).OfType<LabyrinthUnit>()];

    public sealed class Factory : Factory<LabyrinthCellDto, SquadLabyrinthCell>;
}
