namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// Measures loudness in decibels as broadcasters do: with K-weighting, because the ear is more sensitive to high tones,
/// and without the pauses.
/// </summary>
public static class Loudness
{
    /// <summary>The loudness of silence.</summary>
    public const double Silence = -70;

    /// <summary>Blocks that are this many decibels below the average count as pauses.</summary>
    const double PauseThreshold = 10;

    const int BlocksPerSecond = 10;
    const int BlockLength = Mixer.SampleRate / BlocksPerSecond;

    /// <summary>Returns the weighted power of each tenth of a second. The last one may be incomplete.</summary>
    public static double[] GetBlockPowers(params ReadOnlySpan<float[]> channels)
    {
        var powers = new double[Math.Max(1, (channels[0].Length + BlockLength - 1) / BlockLength)];
        foreach (float[] channel in channels)
        {
            // The two filters of the K-weighting, with the values of ITU-R BS.1770.
            var headFilter = Filter.HighShelf(1682, 4, 0.707);
            var highPass = Filter.HighPass(38, 0.5);
            for (int i = 0; i < channel.Length; i++)
            {
                double filtered = highPass.Process(headFilter.Process(channel[i]));
                powers[i / BlockLength] += filtered * filtered / BlockLength;
            }
        }
        return powers;
    }

    public static double Measure(params ReadOnlySpan<float[]> channels) => Measure(GetBlockPowers(channels));

    public static double Measure(ReadOnlySpan<double> blockPowers)
    {
        double mean = GetMeanAbove(0, blockPowers);
        return Math.Max(Silence, ToDecibels(GetMeanAbove(mean / Math.Pow(10, PauseThreshold / 10), blockPowers)));
    }

    static double GetMeanAbove(double threshold, ReadOnlySpan<double> blockPowers)
    {
        double sum = 0;
        int count = 0;
        foreach (double power in blockPowers)
            if (power > threshold)
            {
                sum += power;
                count++;
            }
        return count == 0 ? 0 : sum / count;
    }

    static double ToDecibels(double power) => 10 * Math.Log10(power) - 0.69;
}
