namespace Korvo.GameInput.Raycast;

using Korvo.Engine;

/// <summary>
/// Finds the objects that the 2D camera of a battle shows. They come before all other hits, even those of the
/// interface.
/// </summary>
public sealed class CameraRaycaster : WorldRaycaster, IDisposable
{
    readonly RaycastController _controller;
    readonly Camera _camera2D;

    public CameraRaycaster(RaycastController controller, [Id("camera2d")] Camera camera)
    {
        _controller = controller;
        _camera2D = camera;
        controller.AddRaycaster(this, index: 0);
    }

    /// <summary>Null while a screen covers the arena, so that the player cannot click on the ground.</summary>
    protected override Camera Camera => Camera.Main is { CullingMask: 0 } ? null : _camera2D;

    public void Dispose() => _controller.RemoveRaycaster(this);
}
