namespace Korvo.Game.Labyrinth;

using Korvo.Core;

/// <summary>Raised when the player closes the details of a squad member.</summary>
public sealed class ClearSelectedLabyrinthUnitSignal : IGameSignal;
