namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>A scene that waits beside the town: all of it is on this object's layer, which its camera shows while the scene is the active one.</summary>
public sealed class SideStage : Component
{
    Camera _camera;

    protected override void Created()
    {
        Object.SetLayerRecursively(Object.Layer);
        _camera.CullingMask = 1 << Object.Layer;
    }

    protected override void LateFrame() => _camera.Enabled = Scenes.Active == Object.Scene;
}
