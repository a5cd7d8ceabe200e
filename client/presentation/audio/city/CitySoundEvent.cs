namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>A looping sound of the city, or a snapshot that changes the volumes of other sounds.</summary>
public sealed class CitySoundEvent
{
    Sound _instance;

    public CitySoundEvent(EventReference eventReference, Transform position) => Create(eventReference, position);

    /// <summary>The event that the instance was created for.</summary>
    public EventReference GUID { get; private set; }

    /// <summary>
    /// Creates a new instance if the event is a different one, or if the current instance is no longer valid.
    /// </summary>
    public void TryReplace(EventReference eventReference, Transform position)
    {
        if (eventReference == GUID && isValid())
            return;

        _instance?.Release();
        Create(eventReference, position);
    }

    void Create(EventReference eventReference, Transform position)
    {
        GUID = eventReference;
        _instance = Mixer.CreateSound(eventReference);
        if (position)
            _instance?.MoveTo(position);
    }

    public void Start() => _instance?.Start();

    public void Stop(bool fade) => _instance?.Stop(fade);

    public bool isValid() => _instance is { IsValid: true };
}
