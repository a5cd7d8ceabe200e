namespace Korvo.GameInput.Raycast;

using System.Numerics;

/// <summary>Finds the objects under a point of the window.</summary>
public interface IRaycaster
{
    /// <summary>Returns the hits, the frontmost first; null or empty if there are none.</summary>
    RaycastObj[] GetRaycast(Vector2 position);
}
