namespace Korvo.Engine;

/// <summary>
/// Packs sound into four bits a sample. Each sample is guessed from the two before it, and only the error of the guess
/// is kept, in steps that grow while the guesses are bad and shrink while they are good. Packing and unpacking go
/// through the same states.
/// </summary>
public struct SoundCode
{
    const int Steps = 90;
    static readonly int[] StepSizes =
    [
        .. Enumerable.Range(0, Steps).Select(i => (int)Math.Round(4 * Math.Pow(1.1, i))),
    ];
    static readonly sbyte[] StepChanges = [-1, -1, -1, -1, 2, 4, 6, 8];

    int _last;
    int _beforeLast;
    int _step;

    /// <summary>What has to be known to go on from here, as one number.</summary>
    public long State
    {
        readonly get => (ushort)_last | (long)(ushort)_beforeLast << 16 | (long)_step << 32;
        set
        {
            _last = (short)value;
            _beforeLast = (short)(value >> 16);
            _step = Math.Clamp((int)(value >> 32), 0, Steps - 1);
        }
    }

    /// <summary>The sample that a code of four bits stands for.</summary>
    public short Unpack(int code)
    {
        int size = StepSizes[_step];
        int part = code & 7;
        int error = size * (2 * part + 1) >> 3;
        // A guess along the straight line through the last two samples, held back a little so that old errors die out.
        int guess = (_last * 29 - _beforeLast * 14) >> 4;
        _beforeLast = _last;
        _last = Math.Clamp(guess + ((code & 8) == 0 ? error : -error), short.MinValue, short.MaxValue);
        _step = Math.Clamp(_step + StepChanges[part], 0, Steps - 1);
        return (short)_last;
    }

    /// <summary>The code that comes nearest to a sample.</summary>
    public int Pack(short sample)
    {
        int error = sample - ((_last * 29 - _beforeLast * 14) >> 4);
        int code = Math.Min(7, Math.Abs(error) * 4 / StepSizes[_step]) | (error < 0 ? 8 : 0);
        Unpack(code);
        return code;
    }
}
