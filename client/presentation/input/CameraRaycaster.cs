namespace Korvo.GameInput.Raycast;

using Korvo.Engine;

/// <summary>
/// Finds what the flat camera of a battle sees; that lies in front of everything else, even of the interface.
/// </summary>
public sealed class CameraRaycaster : WorldRaycaster, IDisposable
{
    readonly RaycastController _controller;
    readonly Camera _flat;

    public CameraRaycaster(RaycastController controller, [Id("camera2d")] Camera camera)
    {
        _controller = controller;
        _flat = camera;
        controller.AddRaycaster(this, 0);
    }

    /// <summary>No camera, so that the ground cannot be touched, while a screen covers the arena.</summary>
    protected override Camera Camera => Camera.Main is { CullingMask: 0 } ? null : _flat;

    public void Dispose() => _controller.RemoveRaycaster(this);
}
