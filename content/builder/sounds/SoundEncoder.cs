namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>Encodes two channels in the format that <see cref="SoundReader"/> reads.</summary>
static class SoundEncoder
{
    const int SideInterval = SoundReader.SideInterval;

    const int TestedSampleCount = 500;

    /// <summary>The low-pass filter for the side channel, which has fewer samples.</summary>
    static readonly float[] LowPassKernel = CreateLowPassKernel(4 * SideInterval);

    public static SoundTake WriteTake(
        string label,
        float volume,
        float[] left,
        float[] right,
        bool isStereo,
        bool loops,
        Stream output
    )
    {
        int start = (int)output.Position;
        var mid = new short[left.Length];
        for (int i = 0; i < mid.Length; i++)
            mid[i] = ToInt16((left[i] + right[i]) / 2);
        long midState = EncodeSamples(mid, loops, output);
        long sideState = isStereo ? EncodeSamples(CreateSideChannel(left, right, loops), loops, output) : 0;
        return new(label, volume, start, left.Length, isStereo, midState, sideState);
    }

    static short ToInt16(float value) => (short)MathF.Round(value * short.MaxValue);

    static short[] CreateSideChannel(float[] left, float[] right, bool loops)
    {
        var side = new short[(left.Length + SideInterval - 1) / SideInterval];
        for (int i = 0; i < side.Length; i++)
        {
            // Each value belongs to the last sample of its interval, because the reader interpolates towards it.
            int filterCentre = (i + 1) * SideInterval - 1;
            float sum = 0;
            for (int tap = 0; tap < LowPassKernel.Length; tap++)
            {
                int at = filterCentre + tap - LowPassKernel.Length / 2;
                if (loops)
                    at = (at + left.Length) % left.Length;
                if (at >= 0 && at < left.Length)
                    sum += LowPassKernel[tap] * (left[at] - right[at]) / 2;
            }
            side[i] = ToInt16(sum);
        }
        return side;
    }

    /// <summary>Creates a low-pass filter, as a windowed sinc function.</summary>
    static float[] CreateLowPassKernel(int radius)
    {
        // In samples. A longer interval means a lower frequency, so the filter begins a little below the highest one that
        // the side channel can contain.
        const double CutoffInterval = SideInterval * 1.15;
        double[] taps =
        [
            .. Enumerable
                .Range(-radius, 2 * radius + 1)
                .Select(i =>
                {
                    double angle = Math.PI * i / CutoffInterval;
                    double window = 0.5 + 0.5 * Math.Cos(Math.PI * i / (radius + 1));
                    return (i == 0 ? 1 : Math.Sin(angle) / angle) * window;
                }),
        ];
        double sum = taps.Sum();
        return [.. taps.Select(tap => (float)(tap / sum))];
    }

    /// <summary>
    /// Finds the state in which the encoder starts. It adapts to a sound that grows, but a hit is loud at once and
    /// needs coarse steps from the start.
    /// </summary>
    static AdpcmCodec FindInitialState(short[] samples) =>
        Enumerable
            .Range(0, 8)
            // The upper half of the state is the index of the step size.
            .Select(coarseness => new AdpcmCodec { State = coarseness * 10L << 32 })
            .MinBy(codec =>
                samples.Take(TestedSampleCount).Sum(sample => Math.Abs(sample - EncodeAndDecode(ref codec, sample)))
            );

    static int EncodeAndDecode(ref AdpcmCodec codec, short sample)
    {
        codec.EncodeSample(sample);
        return (short)codec.State;
    }

    /// <summary>Encodes two samples in each byte. Returns the state from which the decoder starts.</summary>
    static long EncodeSamples(short[] samples, bool loops, Stream output)
    {
        var codec = loops ? default : FindInitialState(samples);
        // A loop starts in the state in which it ends, so that the transition is inaudible.
        if (loops)
            foreach (short sample in samples)
                codec.EncodeSample(sample);
        long state = codec.State;
        for (int i = 0; i < samples.Length; i += 2)
        {
            int low = codec.EncodeSample(samples[i]);
            int high = i + 1 < samples.Length ? codec.EncodeSample(samples[i + 1]) : 0;
            output.WriteByte((byte)(low | high << 4));
        }
        return state;
    }
}
