namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>A handle to a playing sound. It stops working when the instance is reused for another sound.</summary>
public sealed class AudioEventInstanceWrapper
{
    Sound _eventInstance;

    /// <summary>True if the sound has ended and its instance is being used for another sound.</summary>
    public bool NotValid { get; private set; }

    public void Set(Sound instance)
    {
        _eventInstance = instance;
        NotValid = false;
    }

    /// <param name="immediate">If false, the sound fades out.</param>
    public void StopIfPlaying(bool immediate) => _eventInstance?.Stop(fade: !immediate);

    public void SetParameter(string name, float value) => _eventInstance?.SetParameter(name, value);

    /// <summary>
    /// Called when an instance is reused. Returns false if this handle belongs to a different instance.
    /// </summary>
    public bool TryDisable(Sound instance)
    {
        if (instance != _eventInstance)
            return false;
        _eventInstance = null;
        NotValid = true;
        return true;
    }
}
