namespace Korvo.Engine;

/// <summary>
/// Decodes a recording sample by sample. Stereo is stored as a mid and a side channel. The side channel has only every
/// fourth sample, because the ear hears the difference between left and right mostly in low tones. A copy of the reader
/// keeps its own position.
/// </summary>
public struct SoundReader
{
    /// <summary>The side channel has one sample for this many samples of the mid channel.</summary>
    public const int SideInterval = 4;

    readonly byte[] _bytes;
    readonly SoundTake _take;
    readonly int _midStart;
    readonly int _sideStart;
    int _position;

    /// <summary>The current byte of the mid channel. The lower four bits are the code of the current sample.</summary>
    int _midCodes;
    AdpcmCodec _midCodec;
    AdpcmCodec _sideCodec;

    /// <summary>The current value of the side channel, which changes in a straight line between its samples.</summary>
    float _side;
    float _sideStep;

    public SoundReader(SoundBank bank, SoundTake take)
    {
        _bytes = bank.Bytes;
        _take = take;
        _midStart = bank.RecordingsOffset + take.Start;
        _sideStart = _midStart + SoundTake.GetMidByteCount(take.Length);
        Rewind();
    }

    public readonly bool IsAtEnd => _position == _take.Length;

    /// <summary>Returns to the start. The side channel moves from its current value to the first one.</summary>
    public void Rewind()
    {
        _position = 0;
        _midCodec.State = _take.MidState;
        _sideCodec.State = _take.SideState;
    }

    /// <summary>Advances without decoding, so the recording cannot be played from there.</summary>
    public void Skip(long samples) => _position = (int)Math.Min(_position + samples, _take.Length);

    public void ReadSample(out float left, out float right)
    {
        // Each byte has the codes of two samples.
        if (_position % 2 == 0)
            _midCodes = _bytes[_midStart + _position / 2];
        else
            _midCodes >>= 4;
        float mid = _midCodec.DecodeSample(_midCodes & 15);

        if (_take.IsStereo)
        {
            // The side channel has fewer samples. Between them, its value changes in equal steps.
            if (_position % SideInterval == 0)
            {
                int sideIndex = _position / SideInterval;
                int codes = _bytes[_sideStart + sideIndex / 2];
                int code = sideIndex % 2 == 0 ? codes & 15 : codes >> 4;
                _sideStep = (_sideCodec.DecodeSample(code) - _side) / SideInterval;
            }
            _side += _sideStep;
        }

        _position++;
        left = mid + _side;
        right = mid - _side;
    }
}
