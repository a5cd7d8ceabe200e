namespace Korvo.Engine;

/// <summary>
/// Compresses sound to four bits per sample (ADPCM). Each sample is predicted from the two before it, and only the
/// error of the prediction is stored, in steps that grow after bad predictions and shrink after good ones. The encoder
/// and the decoder go through the same states.
/// </summary>
public struct AdpcmCodec
{
    // A code consists of the sign and the size of the error, in quarters of the current step.
    const int SignBit = 8;
    const int MaxErrorSize = 7;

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

    /// <summary>
    /// Extrapolates the last two samples in a straight line (2 * last - beforeLast), slightly damped so that old errors
    /// die out.
    /// </summary>
    readonly int PredictSample() => (_last * 29 - _beforeLast * 14) >> 4;

    /// <summary>Decodes four bits to the next sample.</summary>
    public short DecodeSample(int code)
    {
        // The encoder has rounded the size down to whole quarters of a step, so half a quarter is added: (size + ½) / 4.
        int errorSize = code & ~SignBit;
        int error = StepSizes[_step] * (2 * errorSize + 1) / 8;
        if ((code & SignBit) != 0)
            error = -error;

        int sample = Math.Clamp(PredictSample() + error, short.MinValue, short.MaxValue);
        _beforeLast = _last;
        _last = sample;
        _step = Math.Clamp(_step + StepIndexChanges[errorSize], 0, StepCount - 1);
        return (short)sample;
    }

    /// <summary>Encodes a sample as the four bits that come closest to it.</summary>
    public int EncodeSample(short sample)
    {
        int error = sample - PredictSample();
        int quarterSteps = Math.Abs(error) * 4 / StepSizes[_step];
        int code = Math.Min(quarterSteps, MaxErrorSize);
        if (error < 0)
            code |= SignBit;

        DecodeSample(code); // Brings the encoder to the same state as the decoder.
        return code;
    }
}
