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
    byte[] _bytes;
    SoundTake _take;
    int _start;
    bool _loops;

    // Changed by the game at any time.
    public float LeftAim;
    public float RightAim;

    float _fade;

    // Only for the thread that mixes.
    int _at;
    float _left;
    float _right;
    float _level;
    SoundCode _leftCode;
    SoundCode _rightCode;

    public bool IsFree => _stage == Stage.Free;
    public bool IsOver => _stage == Stage.Over;

    public void Play(SoundBank bank, SoundEvent sound, SoundTake take)
    {
        _bytes = bank.Bytes;
        _take = take;
        _start = bank.Recordings + take.Start;
        _loops = sound.Loops;
        _left = LeftAim;
        _right = RightAim;
        // A loop begins in the middle of things, so it has to come softly.
        _level = sound.Loops ? 0 : 1;
        Come(sound.Fade);
        Rewind();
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
        _bytes = null;
        _stage = Stage.Free;
    }

    void Rewind()
    {
        _at = 0;
        _leftCode.State = _take.Left;
        _rightCode.State = _take.Right;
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
            if (_at == _take.Length)
            {
                if (!_loops)
                    break;
                Rewind();
            }
            byte codes = _bytes[_start + _at++];
            _level = Math.Min(1, _level + fade);
            if (_level <= 0)
                break;
            _left += (leftAim - _left) * Approach;
            _right += (rightAim - _right) * Approach;
            output[i] += _leftCode.Unpack(codes & 15) * _level * _left;
            output[i + 1] += _rightCode.Unpack(codes >> 4) * _level * _right;
        }
        EndIfDone();
    }

    /// <summary>Lets time pass that nobody hears.</summary>
    public void Skip(long samples)
    {
        if (_stage != Stage.Playing)
            return;
        _level = Math.Min(1, _level + _fade * samples);
        _at = (int)(_loops ? (_at + samples) % _take.Length : Math.Min(_at + samples, _take.Length));
        EndIfDone();
    }

    /// <summary>Begins anew, now that somebody listens.</summary>
    public void BeHeard()
    {
        if (_stage == Stage.Playing)
            Rewind();
    }

    void EndIfDone()
    {
        lock (_ending)
            if (_level <= 0 && _fade < 0 || !_loops && _at == _take.Length)
                _stage = Stage.Over;
    }
}
