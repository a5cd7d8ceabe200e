namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Finds the place of the interface that lies over a place of the field.</summary>
public sealed class CameraPositionConverter([Id("camera3d")] Camera camera3d)
{
    /// <param name="viewportOffset">In parts of the window.</param>
    public Vector3 WorldPositionTo2dWorldPosition(Vector3 worldPosition, Vector2 viewportOffset = default)
    {
        var seen = camera3d.WorldToViewport(worldPosition);
        // Whole pixels keep thin bars sharp, and what has not moved by one need not be drawn again.
        return UiSpace.ToWorld(Vector2.Round((new Vector2(seen.X, seen.Y) + viewportOffset) * camera3d.Size));
    }
}
