namespace Korvo.Engine;

/// <summary>
/// Plays one recording. The game's thread starts a free voice, and from then on the audio thread owns it until the
/// recording has ended. Meanwhile, the game may only change the target volumes and the fade.
/// </summary>
internal sealed class AudioVoice
{
    enum Stage
    {
        Free,
        Playing,
        Over,
    }

    /// <summary>
    /// How far a volume moves towards its target with each sample, as a fraction. A change takes about a tenth of a
    /// second, so that it does not click.
    /// </summary>
    const float VolumeSmoothing = 10f / Mixer.SampleRate;

    volatile Stage _stage;
    readonly Lock _endLock = new();

    // Set before the voice starts.
    bool _loops;

    // The game may change these at any time.
    public float TargetLeftVolume;
    public float TargetRightVolume;
    float _fadePerSample;

    // Only used by the audio thread while the voice plays.
    SoundReader _recording;
    float _leftVolume;
    float _rightVolume;
    float _fadeLevel;

    public bool IsFree => _stage == Stage.Free;
    public bool IsOver => _stage == Stage.Over;

    /// <summary>The recording, at the position where the voice has ended. Only valid then.</summary>
    public SoundReader EndedRecording => _recording;

    /// <summary>Starts the voice with the target volumes, which must already be set.</summary>
    public void Play(SoundEvent sound, SoundReader recording)
    {
        _recording = recording;
        _loops = sound.Loops;
        _leftVolume = TargetLeftVolume;
        _rightVolume = TargetRightVolume;

        _fadePerSample = GetFadePerSample(sound.FadeSeconds);
        _fadeLevel = 1;
        if (sound.Loops)
        {
            // Only a loop fades in, because its recording starts at full volume. It stays silent while the level is
            // still below 0, which takes as long as the delay.
            float delayInSamples = sound.StartDelay * Mixer.SampleRate;
            _fadeLevel = -delayInSamples * _fadePerSample;
        }
        _stage = Stage.Playing; // Last, because from now on the voice belongs to the audio thread.
    }

    /// <summary>
    /// Fades in to the full volume, even during a fade-out. Returns false if the voice has already ended.
    /// </summary>
    public bool TryFadeIn(float seconds)
    {
        lock (_endLock) // The audio thread may be about to end the voice.
        {
            if (_stage != Stage.Playing)
                return false;
            _fadePerSample = GetFadePerSample(seconds);
            return true;
        }
    }

    public void FadeOut(float seconds) => _fadePerSample = -GetFadePerSample(seconds);

    static float GetFadePerSample(float seconds) => 1 / (Math.Max(seconds, Mixer.MinFadeSeconds) * Mixer.SampleRate);

    /// <summary>Makes the voice available to other sounds.</summary>
    public void Release()
    {
        _recording = default;
        _stage = Stage.Free;
    }

    /// <summary>Adds the next samples to the buffer, left and right values in turn.</summary>
    public void MixInto(Span<float> buffer)
    {
        if (_stage != Stage.Playing)
            return;

        // The game may change these while the buffer is filled.
        float fade = _fadePerSample;
        float targetLeft = TargetLeftVolume;
        float targetRight = TargetRightVolume;

        for (int i = 0; i < buffer.Length; i += 2)
        {
            if (_recording.IsAtEnd)
            {
                if (!_loops)
                    break;
                _recording.Rewind();
            }

            _fadeLevel = Math.Min(1, _fadeLevel + fade);
            if (_fadeLevel <= 0)
            {
                bool isFadedOut = fade < 0;
                if (isFadedOut)
                    break;
                continue; // The start delay of a loop is not over yet.
            }

            _leftVolume += (targetLeft - _leftVolume) * VolumeSmoothing;
            _rightVolume += (targetRight - _rightVolume) * VolumeSmoothing;
            _recording.ReadSample(out float left, out float right);
            buffer[i] += left * _fadeLevel * _leftVolume;
            buffer[i + 1] += right * _fadeLevel * _rightVolume;
        }
        EndIfDone();
    }

    /// <summary>
    /// Lets the sound advance silently, while there is no audio output. A loop stays at its position: if it is stopped
    /// now, it can be continued from there later.
    /// </summary>
    public void Skip(long samples)
    {
        if (_stage != Stage.Playing)
            return;
        _fadeLevel = Math.Min(1, _fadeLevel + _fadePerSample * samples);
        if (!_loops)
            _recording.Skip(samples);
        EndIfDone();
    }

    /// <summary>Starts the recording again when the audio output becomes ready.</summary>
    public void RestartRecording()
    {
        if (_stage == Stage.Playing)
            _recording.Rewind();
    }

    void EndIfDone()
    {
        lock (_endLock)
        {
            bool isFadedOut = _fadeLevel <= 0 && _fadePerSample < 0;
            bool isAtEnd = !_loops && _recording.IsAtEnd;
            if (isFadedOut || isAtEnd)
                _stage = Stage.Over;
        }
    }
}
