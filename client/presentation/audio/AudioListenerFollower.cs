namespace Korvo.Audio;

using System.Numerics;
using Korvo.Engine;

/// <summary>Keeps the player's ears where the main camera is, or on an object that asks for them.</summary>
public sealed class AudioListenerFollower : Component
{
    [Unused]
    public Transform followerTarget;

    /// <summary>Look in the direction of <see cref="rotation"/>, wherever the target looks.</summary>
    [Unused]
    public bool constRotation;

    /// <summary>In degrees.</summary>
    [Unused]
    public Vector3 rotation;

    Transform _mainCam;

    Transform mainCam
    {
        get
        {
            if (!_mainCam)
                _mainCam = Camera.Main?.Transform;
            return _mainCam;
        }
    }

    protected override void Frame()
    {
        var target = followerTarget ? followerTarget : mainCam;
        if (!target)
            return;
        Transform.Position = target.Position;
        if (constRotation)
            Transform.Euler = rotation;
        else
            Transform.Rotation = target.Rotation;
    }
}
