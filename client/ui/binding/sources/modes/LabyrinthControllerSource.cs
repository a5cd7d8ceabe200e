namespace Korvo.UI;

using Korvo.Game.Labyrinth;

/// <summary>"LabyrinthController": the run through the labyrinth.</summary>
public sealed class LabyrinthControllerSource(LabyrinthController labyrinthController)
    : DataSource<LabyrinthController>(labyrinthController);
