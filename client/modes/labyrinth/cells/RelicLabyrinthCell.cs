namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>Offers bounties, of which the squad may carry one away.</summary>
public sealed partial class RelicLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage,
    BountyEntity.Factory bountiesFactory
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;
    public List<BountyEntity> Bounties { get; } = (record.Bounties ?? []).ConvertAll(bountiesFactory.Create);

    public sealed class Factory : Factory<LabyrinthCellDto, RelicLabyrinthCell>;
}
