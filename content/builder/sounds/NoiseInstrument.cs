namespace Korvo.ContentBuilder.Sounds;

/// <summary>An instrument for noise around the frequency of the note, such as wind, fire or scratching.</summary>
/// <param name="Bandwidth">The width of the frequency band. The smaller it is, the more the noise whistles.</param>
/// <param name="GrainsPerSecond">The number of grains of which the noise consists; 0 for continuous noise.</param>
/// <param name="GustDepth">How much the volume goes up and down, from 0 to 1.</param>
/// <param name="MaxSeconds">The maximum length of a note in seconds.</param>
sealed record NoiseInstrument(
    double Attack,
    double Release,
    double Bandwidth,
    double GrainsPerSecond = 0,
    double GustDepth = 0,
    double MaxSeconds = double.PositiveInfinity
) : Instrument
{
    public override void Render(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        foreach (var tone in tones)
            RenderTone(tone, output, random);
    }

    void RenderTone(Tone tone, float[] output, Random random)
    {
        double seconds = Math.Min(tone.Length, MaxSeconds);
        int start = (int)(tone.Start * SampleRate);
        int length = GetSampleCount(output, start, seconds + Release);
        double chance = GrainsPerSecond / SampleRate;
        var noise = new WhiteNoise(random);
        var first = Filter.BandPass(tone.Frequency, 1 / Bandwidth);
        // Continuous noise is filtered twice, because it would hiss otherwise.
        var second = Filter.BandPass(tone.Frequency, 1 / Bandwidth);
        double phase = random.NextDouble() * Math.Tau;
        double gust = 1;
        for (int i = 0; i < length; i++)
        {
            double grain = GrainsPerSecond == 0 || random.NextDouble() < chance ? noise.Next() : 0;
            double filtered = first.Process(grain);
            if (GrainsPerSecond == 0)
                filtered = second.Process(filtered);
            double time = i / (double)SampleRate;
            if (GustDepth > 0 && i % 64 == 0)
                gust = 1 - GustDepth * (0.5 + 0.25 * (Math.Sin(time * 0.6 + phase) + Math.Sin(time * 1.7 + phase * 2)));
            output[start + i] += (float)(filtered * gust * tone.Volume * GetEnvelope(time, seconds));
        }
    }

    /// <summary>
    /// Returns the volume during a note, which rises from 0 to 1 and falls again. While one note fades into the next,
    /// both together have a constant volume.
    /// </summary>
    double GetEnvelope(double time, double seconds) =>
        Math.Sqrt(Math.Clamp(time / Attack, 0, 1) * Math.Clamp((seconds + Release - time) / Release, 0, 1));
}
