namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>A handle to a playing sound. It stops working when the instance is reused for another sound.</summary>
public sealed class AudioEventInstanceWrapper
{
    Sound _eventInstance;

    /// <summary>Whether the sound has ended and its instance plays another one now.</summary>
    public bool NotValid { get; private set; }

    public void Set(Sound instance)
    {
        _eventInstance = instance;
        NotValid = false;
    }

    /// <param name="immediate">If false, the sound fades out.</param>
    public void StopIfPlaying(bool immediate)
    {
        if (!NotValid)
            _eventInstance?.Stop(fade: !immediate);
    }

    public void SetParameter(string name, float value)
    {
        if (!NotValid)
            _eventInstance?.SetParameter(name, value);
    }

    /// <summary>Called when the instance is reused. False if this handle belongs to another instance.</summary>
    public bool TryDisable(Sound instance)
    {
        if (instance != _eventInstance)
            return false;
        NotValid = true;
        return true;
    }
}
