/*
 * On start, hands its transform to the first active AudioListenerFollower, which then follows it
 * instead of the main camera.
 */
namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Moves the audio listener to this object.</summary>
[Unused]
public sealed class AudioListenerFollowerTarget : Component
{
    public bool isConstantRotation = true;

    protected override void Started()
    {
        // Looks only once, so a follower that becomes active later is not redirected.
        if (SceneObject.FindActiveComponents<AudioListenerFollower>().FirstOrDefault() is not { } follower)
            return;
        follower.followerTarget = Transform;
        follower.constRotation = isConstantRotation;
    }
}
