namespace Korvo.Engine;

/// <summary>
/// Decodes a recording sample by sample. Stereo is stored as a mid and a side channel. The side channel has only every
/// fourth sample, because the ear hears the difference between left and right mostly in low tones. A copy of the reader
/// keeps its own position.
/// </summary>
public struct SoundReader
{
    /// <summary>The side channel has one sample for this many samples of the mid channel.</summary>
    public const int SideEvery = 4;

    readonly byte[] _bytes;
    readonly SoundTake _take;
    readonly int _middleStart;
    readonly int _sideStart;
    int _at;
    int _codes;
    SoundCode _middle;
    SoundCode _side;
    float _width;
    float _widthStep;

    public SoundReader(SoundBank bank, SoundTake take)
    {
        _bytes = bank.Bytes;
        _take = take;
        _middleStart = bank.Recordings + take.Start;
        _sideStart = _middleStart + SoundTake.BytesOfMiddle(take.Length);
        Rewind();
    }

    public readonly bool IsAtEnd => _at == _take.Length;

    public void Rewind()
    {
        _at = 0;
        _middle.State = _take.Middle;
        _side.State = _take.Side;
    }

    /// <summary>Advances without decoding, while there is no audio output.</summary>
    public void Skip(long samples, bool loops) =>
        _at = (int)(loops ? (_at + samples) % _take.Length : Math.Min(_at + samples, _take.Length));

    public void Next(out float left, out float right)
    {
        _codes = (_at & 1) == 0 ? _bytes[_middleStart + (_at >> 1)] : _codes >> 4;
        float middle = _middle.Unpack(_codes & 15);
        if (_take.IsWide)
        {
            if (_at % SideEvery == 0)
            {
                int codes = _bytes[_sideStart + _at / (2 * SideEvery)];
                _widthStep = (_side.Unpack((_at & SideEvery) == 0 ? codes & 15 : codes >> 4) - _width) / SideEvery;
            }
            _width += _widthStep;
        }
        _at++;
        left = middle + _width;
        right = middle - _width;
    }
}
