namespace Korvo.Engine;

/// <summary>Marks the object whose position the player hears from.</summary>
public sealed class SoundListener : Component
{
    protected override void OnEnabled() => Mixer.Listener = Transform;

    protected override void OnDisabled()
    {
        if (Mixer.Listener == Transform)
            Mixer.Listener = null;
    }
}
