namespace Korvo.Engine;

/// <summary>
/// Plays one recording. The game's thread starts a free voice, and from then on the audio thread owns it until the
/// recording has ended. Meanwhile, the game may only change the target volumes and the fade.
/// </summary>
internal sealed class Voice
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
    const float Approach = 10f / Mixer.Rate;

    volatile Stage _stage;
    readonly Lock _ending = new();

    // Set before the voice starts.
    bool _loops;

    // The game may change these at any time.
    public float LeftAim;
    public float RightAim;

    float _fade;

    // Only used by the audio thread while the voice plays.
    SoundReader _recording;
    float _left;
    float _right;
    float _level;

    public bool IsFree => _stage == Stage.Free;
    public bool IsOver => _stage == Stage.Over;

    /// <summary>The position in the recording. Only valid when the voice has ended.</summary>
    public SoundReader Place => _recording;

    public void Play(SoundEvent sound, SoundReader from)
    {
        _recording = from;
        _loops = sound.Loops;
        _left = LeftAim;
        _right = RightAim;
        Come(sound.Fade);
        // A loop fades in, because its recording starts at full volume. While the level is negative, it waits in
        // silence.
        _level = sound.Loops ? -sound.Waits * Mixer.Rate * _fade : 1;
        _stage = Stage.Playing;
    }

    /// <summary>Fades in to the full volume, also out of a fade-out. False if the voice has already ended.</summary>
    public bool Come(float seconds)
    {
        lock (_ending)
        {
            _fade = 1 / (Math.Max(seconds, Mixer.ShortestFade) * Mixer.Rate);
            return _stage == Stage.Playing;
        }
    }

    public void Go(float seconds) => _fade = -1 / (Math.Max(seconds, Mixer.ShortestFade) * Mixer.Rate);

    /// <summary>Makes the voice available to other sounds.</summary>
    public void Free()
    {
        _recording = default;
        _stage = Stage.Free;
    }

    /// <summary>Adds the next samples to the buffer, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        if (_stage != Stage.Playing)
            return;
        float fade = _fade;
        float leftAim = LeftAim;
        float rightAim = RightAim;
        for (int i = 0; i < output.Length; i += 2)
        {
            if (_recording.IsAtEnd)
            {
                if (!_loops)
                    break;
                _recording.Rewind();
            }
            _level = Math.Min(1, _level + fade);
            if (_level <= 0 && fade < 0)
                break;
            if (_level <= 0)
                continue;
            _left += (leftAim - _left) * Approach;
            _right += (rightAim - _right) * Approach;
            _recording.Next(out float left, out float right);
            output[i] += left * _level * _left;
            output[i + 1] += right * _level * _right;
        }
        EndIfDone();
    }

    /// <summary>Lets the sound advance silently, while there is no audio output.</summary>
    public void Skip(long samples)
    {
        if (_stage != Stage.Playing)
            return;
        _level = Math.Min(1, _level + _fade * samples);
        _recording.Skip(samples, _loops);
        EndIfDone();
    }

    /// <summary>Starts the recording again when the audio output becomes ready.</summary>
    public void BeHeard()
    {
        if (_stage == Stage.Playing)
            _recording.Rewind();
    }

    void EndIfDone()
    {
        lock (_ending)
            if (_level <= 0 && _fade < 0 || !_loops && _recording.IsAtEnd)
                _stage = Stage.Over;
    }
}
