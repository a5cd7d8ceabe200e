namespace Korvo.Audio;

using System.Numerics;
using Korvo.Engine;

/// <summary>Places the audio listener at the main camera, or at another object if one is set.</summary>
public sealed class AudioListenerFollower : Component
{
    [Unused]
    public Transform followerTarget;

    /// <summary>If true, the listener has the fixed <see cref="rotation"/> instead of the target's.</summary>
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
