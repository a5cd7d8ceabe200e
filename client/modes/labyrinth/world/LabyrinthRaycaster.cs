namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.GameInput.Raycast;

/// <summary>Finds the objects of the dungeon that are under the pointer.</summary>
sealed class LabyrinthRaycaster(LabyrinthMover mover) : WorldRaycaster
{
    protected override Camera Camera =>
        mover.OrNull()?.GetCamera() is { IsActiveAndEnabled: true } camera ? camera : null;
}
