namespace Korvo.GameInput.Raycast;

using Korvo.Engine;

/// <summary>Finds what the flat camera of a battle sees; that lies in front of everything else, even of the interface.</summary>
public sealed class CameraRaycaster : WorldRaycaster, IDisposable
{
    readonly RaycastController _controller;

    public CameraRaycaster(RaycastController controller, [Id("camera2d")] Camera camera)
    {
        (_controller, Camera) = (controller, camera);
        controller.AddRaycaster(this, 0);
    }

    protected override Camera Camera { get; }

    public void Dispose() => _controller.RemoveRaycaster(this);
}
