namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Keeps a part of the interface over an object of the 3D world while the camera or the window changes.
/// </summary>
public sealed class Pin : Component
{
    SceneObject _target;

    /// <summary>The name of the object in the 3D world. If there is none, this object stays where it is.</summary>
    public string Over { get; set; }

    /// <summary>How far above that object to stand, in metres.</summary>
    public float Height { get; set; }

    protected override void OnEnabled()
    {
        _target = SceneObject.Find(Over);
        LateFrame();
    }

    protected override void LateFrame()
    {
        if (_target && Camera.Main is { } camera)
            Object.Rect.StandOver(_target.Transform.Position + Height * Vector3.UnitY, camera);
    }
}
