namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>One lasting sound of the city, or one of its states of the mix.</summary>
public sealed class CitySoundEvent
{
    Sound _instance;

    public CitySoundEvent(EventReference eventReference, Transform position) => Create(eventReference, position);

    /// <summary>What the instance was made from.</summary>
    public EventReference GUID { get; private set; }

    /// <summary>The same event, still valid, goes on where it is.</summary>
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
        _instance = Mixer.Create(eventReference);
        if (position)
            _instance?.Place(position);
    }

    public void Start() => _instance?.Start();

    public void Stop(bool fade) => _instance?.Stop(fade);

    public bool isValid() => _instance is { IsValid: true };
}
