/*
 * Creates the chest's items from the cell's record once, at construction, and keeps that same list
 * for as long as the cell exists.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>A cell with a chest.</summary>
public sealed partial class RewardLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage,
    ItemFactory itemFactory
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    /// <summary>
    /// Evaluated on each read, so the answer can change when the current cell does.
    /// </summary>
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;
    public List<ItemBase> Rewards { get; } = ItemBase.CreateItems(itemFactory, record.Rewards);

    public sealed class Factory : Factory<LabyrinthCellDto, RewardLabyrinthCell>;
}
