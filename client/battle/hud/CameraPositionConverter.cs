namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Converts positions on the field to positions in the interface.</summary>
public sealed class CameraPositionConverter([Id("camera3d")] Camera camera3d)
{
    /// <param name="viewportOffset">An offset as a fraction of the window's size.</param>
    public Vector3 WorldPositionTo2dWorldPosition(Vector3 worldPosition, Vector2 viewportOffset = default) =>
        // Rounds to whole pixels, so that thin bars stay sharp and are not drawn again for tiny moves.
        UiSpace.ToWorld(
            Vector2.Round(camera3d.WorldToScreen(worldPosition).AsVector2() + viewportOffset * camera3d.PixelSize)
        );
}
