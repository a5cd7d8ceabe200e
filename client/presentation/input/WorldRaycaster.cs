namespace Korvo.GameInput.Raycast;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Finds the colliders under the pointer that the main camera shows; none while a screen hides the world.
/// </summary>
public class WorldRaycaster : IRaycaster
{
    public const float CheckDistance = 200;

    readonly RayHit[] _raycasts = new RayHit[10];

    protected virtual Camera Camera => Camera.Main;

    public RaycastObj[] GetRaycast(Vector2 position)
    {
        var camera = Camera;
        bool isWorldVisible = camera && camera.CullingMask != 0;
        if (!isWorldVisible)
            return null;

        int count = Physics.Raycast(camera.ScreenPointToRay(position), CheckDistance, _raycasts);
        if (count == 0)
            return null;

        var result = new RaycastObj[count];
        for (int i = 0; i < count; i++)
        {
            result[i] = new()
            {
                point = _raycasts[i].Point,
                distance = _raycasts[i].Distance,
                transform = _raycasts[i].Object.Transform,
            };
        }

        // Clears the hits, because this object outlives the scenes, and a remaining hit would keep its scene in memory.
        Array.Clear(_raycasts);
        return result;
    }
}
