namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>Solid rock, which the squad cannot enter.</summary>
public sealed partial class EmptyLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public sealed class Factory : Factory<LabyrinthCellDto, EmptyLabyrinthCell>;
}

/// <summary>A cell where nothing happens, such as the start.</summary>
public sealed partial class FreeLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public sealed class Factory : Factory<LabyrinthCellDto, FreeLabyrinthCell>;
}

/// <summary>A cell that resurrects a dead unit or heals a wounded one.</summary>
public sealed partial class ResurrectLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;

    public sealed class Factory : Factory<LabyrinthCellDto, ResurrectLabyrinthCell>;
}

/// <summary>A cell that restores some health of all units in the squad.</summary>
public sealed partial class FountainLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;

    public sealed class Factory : Factory<LabyrinthCellDto, FountainLabyrinthCell>;
}
