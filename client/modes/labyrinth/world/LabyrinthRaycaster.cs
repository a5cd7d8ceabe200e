namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Finds what the dungeon's camera sees under the pointer.</summary>
sealed class LabyrinthRaycaster(LabyrinthMover mover) : WorldRaycaster
{
    protected override Camera Camera =>
        mover.OrNull()?.GetCamera() is { IsActiveAndEnabled: true } camera ? camera : null;
}
