namespace Korvo.Game.Labyrinth;

using Korvo.Core;

/// <summary>The player no longer looks at one of the squad.</summary>
public sealed class ClearSelectedLabyrinthUnitSignal : IGameSignal;
