namespace Korvo.Engine;

/// <summary>
/// Compresses sound to four bits per sample (ADPCM). Each sample is predicted from the two before it, and only the
/// error of the prediction is stored, in steps that grow after bad predictions and shrink after good ones. The encoder
/// and the decoder go through the same states.
/// </summary>
public struct AdpcmCodec
{
    const int StepCount = 90;
    static readonly int[] StepSizes =
    [
        .. Enumerable.Range(0, StepCount).Select(i => (int)Math.Round(4 * Math.Pow(1.1, i))),
    ];
    static readonly sbyte[] StepIndexChanges = [-1, -1, -1, -1, 2, 4, 6, 8];

    int _last;
    int _beforeLast;
    int _step;

    /// <summary>
    /// The whole state of the codec as one number. Decoding must start from the state that encoding started from.
    /// </summary>
    public long State
    {
        readonly get => (ushort)_last | (long)(ushort)_beforeLast << 16 | (long)_step << 32;
        set
        {
            _last = (short)value;
            _beforeLast = (short)(value >> 16);
            _step = Math.Clamp((int)(value >> 32), 0, StepCount - 1);
        }
    }

    /// <summary>Decodes four bits to the next sample.</summary>
    public short DecodeSample(int code)
    {
        int size = StepSizes[_step];
        int part = code & 7;
        int error = size * (2 * part + 1) >> 3;
        // Extrapolates the last two samples in a straight line. Slightly damped, so that old errors die out.
        int prediction = (_last * 29 - _beforeLast * 14) >> 4;
        _beforeLast = _last;
        _last = Math.Clamp(prediction + ((code & 8) == 0 ? error : -error), short.MinValue, short.MaxValue);
        _step = Math.Clamp(_step + StepIndexChanges[part], 0, StepCount - 1);
        return (short)_last;
    }

    /// <summary>Encodes a sample as the four bits that come closest to it.</summary>
    public int EncodeSample(short sample)
    {
        int error = sample - ((_last * 29 - _beforeLast * 14) >> 4);
        int code = Math.Min(7, Math.Abs(error) * 4 / StepSizes[_step]) | (error < 0 ? 8 : 0);
        DecodeSample(code);
        return code;
    }
}
