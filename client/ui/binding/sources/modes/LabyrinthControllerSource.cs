namespace Korvo.UI;

using Korvo.Game.Labyrinth;

/// <summary>The data root "LabyrinthController": the current run through the labyrinth.</summary>
public sealed class LabyrinthControllerSource(LabyrinthController labyrinthController)
    : DataSource<LabyrinthController>(labyrinthController);
