namespace Korvo.Tools;

using Korvo.Engine;

/// <summary>Renders the camera on this object after the main cameras of all loaded scenes.</summary>
[Unused]
public sealed class SetCameraAsOverlay : Component
{
    protected override void Started()
    {
        var overlay = GetComponent<Camera>();
        foreach (var root in Scenes.All.SelectMany(scene => scene.Roots))
        foreach (var camera in root.GetComponentsInChildren<Camera>())
            if (camera != overlay && camera.Object.Tag == "MainCamera")
                overlay.Depth = Math.Max(overlay.Depth, camera.Depth + 1);
        overlay.Clear = ClearMode.Depth;
    }
}
