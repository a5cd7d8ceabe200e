namespace Korvo.GameInput.Raycast;

using System.Numerics;

/// <summary>Finds what lies under a point of the window.</summary>
public interface IRaycaster
{
    /// <summary>Frontmost first; null or empty if there is nothing.</summary>
    RaycastObj[] GetRaycast(Vector2 position);
}
