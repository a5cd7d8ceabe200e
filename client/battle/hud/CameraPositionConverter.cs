namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Finds the place of the interface that lies over a place of the field.</summary>
public sealed class CameraPositionConverter([Id("camera3d")] Camera camera3d)
{
    /// <param name="viewportOffset">In parts of the window.</param>
    public Vector3 WorldPositionTo2dWorldPosition(Vector3 worldPosition, Vector2 viewportOffset = default) =>
        // Whole pixels keep thin bars sharp, and what has not moved by one need not be drawn again.
        UiSpace.ToWorld(
            Vector2.Round(camera3d.WorldToScreen(worldPosition).AsVector2() + viewportOffset * camera3d.Size)
        );
}
