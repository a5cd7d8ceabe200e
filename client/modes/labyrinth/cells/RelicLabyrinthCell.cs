/*
 * Converts the bounties of a cell's record into entities once, when the cell is constructed,
 * whereas the need for its object is evaluated on each read.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>A cell that offers bounties, one of which the squad can take.</summary>
public sealed partial class RelicLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage,
    BountyEntity.Factory bountiesFactory
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;
    /// <summary>
    /// A record without bounties gives an empty list, so readers need no null check.
    /// </summary>
    public List<BountyEntity> Bounties { get; } = (record.Bounties ?? []).ConvertAll(bountiesFactory.Create);

    public sealed class Factory : Factory<LabyrinthCellDto, RelicLabyrinthCell>;
}
