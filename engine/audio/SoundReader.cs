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
    int _codes;
    AdpcmCodec _midCodec;
    AdpcmCodec _sideCodec;
    float _width;
    float _widthStep;

    public SoundReader(SoundBank bank, SoundTake take)
    {
        _bytes = bank.Bytes;
        _take = take;
        _midStart = bank.RecordingsOffset + take.Start;
        _sideStart = _midStart + SoundTake.GetMidByteCount(take.Length);
        Rewind();
    }

    public readonly bool IsAtEnd => _position == _take.Length;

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
        _codes = (_position & 1) == 0 ? _bytes[_midStart + (_position >> 1)] : _codes >> 4;
        float middle = _midCodec.DecodeSample(_codes & 15);
        if (_take.IsStereo)
        {
            if (_position % SideInterval == 0)
            {
                int codes = _bytes[_sideStart + _position / (2 * SideInterval)];
                _widthStep =
                    (_sideCodec.DecodeSample((_position & SideInterval) == 0 ? codes & 15 : codes >> 4) - _width)
                    / SideInterval;
            }
            _width += _widthStep;
        }
        _position++;
        left = middle + _width;
        right = middle - _width;
    }
}
