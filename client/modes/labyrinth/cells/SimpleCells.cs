namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.ProfileWindow;
using Korvo.Settings.Content;

/// <summary>Solid rock: nobody can stand here.</summary>
public sealed partial class EmptyLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public sealed class Factory : Factory<LabyrinthCellDto, EmptyLabyrinthCell>;
}

/// <summary>A piece of the way where nothing waits, such as the start.</summary>
public sealed partial class FreeLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public sealed class Factory : Factory<LabyrinthCellDto, FreeLabyrinthCell>;
}

/// <summary>Brings back one of the fallen, or heals one of the wounded.</summary>
public sealed partial class ResurrectLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;

    public sealed class Factory : Factory<LabyrinthCellDto, ResurrectLabyrinthCell>;
}

/// <summary>Heals the whole squad a little.</summary>
public sealed partial class FountainLabyrinthCell(
    LabyrinthCellDto record,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage artifactsStorage
) : LabyrinthCell(record, clientConfigs, artifactsStorage)
{
    public override bool IsNeedLoadInteractableObject => IsCellFurtherThanCurrent;

    public sealed class Factory : Factory<LabyrinthCellDto, FountainLabyrinthCell>;
}
