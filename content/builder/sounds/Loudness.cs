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
    const double Pause = 10;

    const int TenthsASecond = 10;
    const int Tenth = Mixer.SampleRate / TenthsASecond;

    /// <summary>Returns the weighted power of each tenth of a second. The last one may be incomplete.</summary>
    public static double[] Tenths(params ReadOnlySpan<float[]> channels)
    {
        var powers = new double[Math.Max(1, (channels[0].Length + Tenth - 1) / Tenth)];
        foreach (float[] channel in channels)
        {
            var head = Filter.HighShelf(1682, 4, 0.707);
            var rumble = Filter.HighPass(38, 0.5);
            for (int i = 0; i < channel.Length; i++)
            {
                double heard = rumble.Next(head.Next(channel[i]));
                powers[i / Tenth] += heard * heard / Tenth;
            }
        }
        return powers;
    }

    public static double Of(params ReadOnlySpan<float[]> channels) => Of(Tenths(channels));

    public static double Of(ReadOnlySpan<double> tenths)
    {
        double mean = MeanAbove(0, tenths);
        return Math.Max(Silence, Decibels(MeanAbove(mean / Math.Pow(10, Pause / 10), tenths)));
    }

    static double MeanAbove(double least, ReadOnlySpan<double> tenths)
    {
        double sum = 0;
        int count = 0;
        foreach (double power in tenths)
            if (power > least)
            {
                sum += power;
                count++;
            }
        return count == 0 ? 0 : sum / count;
    }

    static double Decibels(double power) => 10 * Math.Log10(power) - 0.69;
}
