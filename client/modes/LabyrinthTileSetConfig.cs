namespace Korvo.Game.Labyrinth;

/// <summary>What the floors and walls of the labyrinth are made of.</summary>
public sealed class LabyrinthTileSetConfig;
