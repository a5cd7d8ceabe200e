namespace Korvo.Engine;

using System.Numerics;

/// <summary>Keeps its object over a place of the world, whatever the camera and the window do.</summary>
public sealed class Pin : Component
{
    SceneObject _target;

    /// <summary>The name of an object of the world. Where there is none, the object stays in its own place.</summary>
    public string Over { get; set; }

    /// <summary>Metres above it.</summary>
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
