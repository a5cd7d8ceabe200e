namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Lets whoever has asked for a sound stop or change it, for as long as it is the same sound.</summary>
public sealed class AudioEventInstanceWrapper
{
    Sound _eventInstance;

    /// <summary>The sound was over, and its instance plays for somebody else by now.</summary>
    public bool NotValid { get; private set; }

    public void Set(Sound instance)
    {
        _eventInstance = instance;
        NotValid = false;
    }

    /// <param name="immediate">Otherwise it fades out.</param>
    public void StopIfPlaying(bool immediate)
    {
        if (!NotValid)
            _eventInstance?.Stop(fade: !immediate);
    }

    public void SetParameter(string name, float value)
    {
        if (!NotValid)
            _eventInstance?.Set(name, value);
    }

    /// <summary>The instance goes to somebody else; false if this is not the one held here.</summary>
    public bool TryDisable(Sound instance)
    {
        if (instance != _eventInstance)
            return false;
        NotValid = true;
        return true;
    }
}
