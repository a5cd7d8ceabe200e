namespace Korvo.Engine;

using System.Numerics;

/// <summary>Keeps a part of the interface over an object in the 3D world, even if the camera moves.</summary>
public sealed class WorldAnchor : Component
{
    SceneObject _target;

    /// <summary>The name of the object in the 3D world. If it does not exist, nothing is moved.</summary>
    public string Over { get; set; }

    /// <summary>The distance above that object, in metres.</summary>
    public float Height { get; set; }

    protected override void OnEnabled()
    {
        _target = SceneObject.Find(Over);
        LateFrame();
    }

    protected override void LateFrame()
    {
        if (_target && Camera.Main is { } camera)
            Object.Rect.MoveOverWorldPoint(_target.Transform.Position + Height * Vector3.UnitY, camera);
    }
}
