namespace Korvo.Engine;

/// <summary>
/// Plays one recording. The game prepares a free voice and lets it go; from then on the thread that mixes owns it until
/// it is over. Only the aims of its volume may be changed meanwhile.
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
    /// How much nearer to its aim a volume comes with each sample: about a tenth of a second for most of the way, and
    /// no clicks.
    /// </summary>
    const float Approach = 10f / Mixer.Rate;

    volatile Stage _stage;
    readonly Lock _ending = new();

    // Prepared by the game.
    bool _loops;

    // Changed by the game at any time.
    public float LeftAim;
    public float RightAim;

    float _fade;

    // Only for the thread that mixes.
    SoundReader _recording;
    float _left;
    float _right;
    float _level;

    public bool IsFree => _stage == Stage.Free;
    public bool IsOver => _stage == Stage.Over;

    /// <summary>Where it is in its recording; only to be asked when it is over.</summary>
    public SoundReader Place => _recording;

    public void Play(SoundEvent sound, SoundReader from)
    {
        _recording = from;
        _loops = sound.Loops;
        _left = LeftAim;
        _right = RightAim;
        Come(sound.Fade);
        // A loop begins in the middle of things, so it has to come softly. Below zero it still waits.
        _level = sound.Loops ? -sound.Waits * Mixer.Rate * _fade : 1;
        _stage = Stage.Playing;
    }

    /// <summary>Gets as loud as it should be; false if there is nothing left to hear.</summary>
    public bool Come(float seconds)
    {
        lock (_ending)
        {
            _fade = 1 / (Math.Max(seconds, Mixer.ShortestFade) * Mixer.Rate);
            return _stage == Stage.Playing;
        }
    }

    public void Go(float seconds) => _fade = -1 / (Math.Max(seconds, Mixer.ShortestFade) * Mixer.Rate);

    /// <summary>Lets another sound have it.</summary>
    public void Free()
    {
        _recording = default;
        _stage = Stage.Free;
    }

    /// <summary>Adds its next samples, left and right in turn.</summary>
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

    /// <summary>Lets time pass that nobody hears.</summary>
    public void Skip(long samples)
    {
        if (_stage != Stage.Playing)
            return;
        _level = Math.Min(1, _level + _fade * samples);
        _recording.Skip(samples, _loops);
        EndIfDone();
    }

    /// <summary>Begins anew, now that somebody listens.</summary>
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
