namespace Korvo.Engine;

/// <summary>The ears of the player: placed sounds are heard from here.</summary>
public sealed class SoundListener : Component
{
    protected override void OnEnabled() => Mixer.Listener = Transform;

    protected override void OnDisabled()
    {
        if (Mixer.Listener == Transform)
            Mixer.Listener = null;
    }
}
