namespace Korvo.Engine;

using System.Numerics;

/// <summary>One instance of a sound event. It can be started and stopped any number of times.</summary>
public sealed class Sound
{
    readonly SoundBank _bank;
    readonly SoundGroup[] _groups;

    /// <summary>Only the takes with this label are played.</summary>
    string _label;
    SoundTake _take;
    AudioVoice _voice;

    /// <summary>The position at which the loop was stopped; null unless its event continues from there.</summary>
    SoundReader? _resumePosition;
    Transform _followed;
    Vector3? _position;
    float _parameterVolume;
    bool _changesMix;

    internal Sound(SoundBank bank, SoundEvent soundEvent, SoundGroup[] groups)
    {
        _bank = bank;
        Event = soundEvent;
        _groups = groups;

        // The values until SetParameter is called. A sound with a volume parameter is silent until then.
        _label = soundEvent.Takes.FirstOrDefault()?.Label;
        _parameterVolume = soundEvent.VolumeParameter == null ? 1 : 0;
        bank.Sounds.Add(this);
    }

    internal SoundEvent Event { get; }

    /// <summary>False after the sound was released or its bank was unloaded.</summary>
    public bool IsValid { get; private set; } = true;

    public bool IsStopped => !_changesMix && (_voice == null || _voice.IsOver);

    /// <summary>
    /// Starts the sound. If it is still playing, it continues, and a fade-out is reversed. Otherwise it plays from the
    /// beginning, except for some music, which continues where it was stopped.
    /// </summary>
    public void Start()
    {
        if (!IsValid)
            return;

        bool isMix = Event.GroupVolumeFactors != null;
        if (isMix)
        {
            // The event has no recordings. It changes the volumes of groups until it is stopped.
            _changesMix = true;
            Mixer.AddPlayingSound(this);
            return;
        }

        bool continues = _voice != null && _voice.TryFadeIn(Event.FadeSeconds);
        if (continues)
            return;

        StorePosition(); // The voice may have ended since the last Update.
        var take = Event.SelectNextTake(_label);
        if (take == null)
            return;
        _voice ??= Mixer.FindFreeVoice();
        if (_voice == null)
            return;

        _take = take;
        UpdateVolume();
        // The stored position belongs to this take, because an event that resumes has only one.
        var recording = _resumePosition ?? new SoundReader(_bank, take);
        _voice.Play(Event, recording);
        Mixer.AddPlayingSound(this);
    }

    /// <param name="fade">If true, the sound fades out as its event defines; otherwise in a few milliseconds.</param>
    public void Stop(bool fade)
    {
        _changesMix = false;
        _voice?.FadeOut(fade ? Event.FadeSeconds : 0);
    }

    /// <summary>Stops the sound for good. It cannot be started again.</summary>
    public void Release()
    {
        if (!IsValid)
            return;
        Stop(fade: false);
        IsValid = false;
        _bank.Sounds.Remove(this);
    }

    /// <summary>Moves the sound to the current position of an object, without following it.</summary>
    public void MoveTo(Transform target)
    {
        _position = target.Position;
        _followed = null;
    }

    /// <summary>Plays the sound at the position of an object, and follows the object when it moves.</summary>
    public void Follow(Transform target) => _followed = target;

    /// <summary>Changes the volume at once, if the event has a volume parameter of this name.</summary>
    public void SetParameter(string parameter, float value)
    {
        if (parameter == Event.VolumeParameter)
            _parameterVolume = Math.Clamp(value / Event.FullVolumeValue, 0, 1);
    }

    /// <summary>
    /// Selects the recordings for this value of a parameter, if there are any. Takes effect when the sound is started
    /// next.
    /// </summary>
    public void SetParameter(string parameter, string value)
    {
        string label = $"{parameter}={value}";
        if (Array.Exists(Event.Takes, take => take.Label == label))
            _label = label;
    }

    /// <summary>Called in each frame while the sound plays. Returns false when it has ended.</summary>
    internal bool Update()
    {
        if (IsStopped)
        {
            StorePosition();
            _voice?.Release();
            _voice = null;
            return false;
        }

        if (_voice != null) // An event that changes the mix has none.
            UpdateVolume();
        return true;
    }

    /// <summary>Stores where the voice has ended, if the event continues from there.</summary>
    void StorePosition()
    {
        if (Event.ResumesAtLastPosition && _voice != null)
            _resumePosition = _voice.EndedRecording;
    }

    /// <summary>
    /// Sets the volumes of the left and the right channel, from the groups, the distance and the direction.
    /// </summary>
    void UpdateVolume()
    {
        if (_followed)
            _position = _followed.Position;

        float volume = _take.Volume * _parameterVolume;
        foreach (var group in _groups)
            volume *= group.TotalVolume;

        float pan = 0; // From -1 (left) to 1 (right).
        if (Event.MaxDistance > 0 && _position is { } position && Mixer.Listener.OrNull() is { } listener)
        {
            var offset = position - listener.Position;
            float distance = offset.Length();
            float loudness = Math.Clamp((Event.MaxDistance - distance) / (Event.MaxDistance - Event.MinDistance), 0, 1);
            volume *= loudness * loudness;
            // A close sound is heard more from the middle. The 1 prevents a division by 0.
            pan = Vector3.Dot(offset, listener.Right) / Math.Max(distance, Event.MinDistance + 1);
        }

        _voice.TargetLeftVolume = volume * Math.Min(1, 1 - pan);
        _voice.TargetRightVolume = volume * Math.Min(1, 1 + pan);
    }

    /// <summary>
    /// If the event changes the mix, applies its factors to the volumes of the groups. Called in each frame, after these
    /// were reset.
    /// </summary>
    internal void ApplyMix(Dictionary<string, SoundGroup> groupsByName)
    {
        if (!_changesMix)
            return;
        foreach (var (name, volume) in Event.GroupVolumeFactors)
            if (groupsByName.TryGetValue(name, out var group))
                group.MixFactor *= volume;
    }
}

/// <summary>Sounds with a common volume.</summary>
internal sealed class SoundGroup
{
    /// <summary>Set by the player.</summary>
    public float Volume = 1;

    /// <summary>The product of the factors of all playing events that change the mix.</summary>
    public float MixFactor = 1;
    public float TotalVolume => Volume * MixFactor;
}
