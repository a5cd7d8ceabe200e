namespace Korvo.Engine;

/// <summary>
/// Reads a recording sample by sample. What both sides share is kept whole; what differs between them, which the ear
/// only follows in lower tones, in every fourth sample. A copy remembers the place.
/// </summary>
public struct SoundReader
{
    /// <summary>In samples.</summary>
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

    /// <summary>Passes over what nobody hears.</summary>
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
