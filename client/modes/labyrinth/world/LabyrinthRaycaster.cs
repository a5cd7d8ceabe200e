namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Finds what the dungeon's camera sees under the pointer. It lies in front of the world that the main camera leaves out meanwhile.</summary>
sealed class LabyrinthRaycaster(LabyrinthMover mover) : WorldRaycaster
{
    /// <summary>Among those who look: after the interface.</summary>
    public const int Place = 1;

    protected override Camera Camera => mover.OrNull()?.GetCamera() is { IsActiveAndEnabled: true } camera ? camera : null;
}
