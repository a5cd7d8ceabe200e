namespace Korvo.ContentBuilder.Sounds;

/// <summary>Rushing, crackling, scratching: noise around the height of the note.</summary>
/// <param name="Width">How far around; the smaller, the more it whistles.</param>
/// <param name="Grains">How many grains a second it is made of; 0 for so many that none is heard.</param>
/// <param name="Gusts">How much it comes and goes, from 0 to 1.</param>
/// <param name="Longest">Seconds that it can be held.</param>
sealed record Rushing(
    double Attack,
    double Release,
    double Width,
    double Grains = 0,
    double Gusts = 0,
    double Longest = double.PositiveInfinity
) : Instrument
{
    public override void Play(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        foreach (var tone in tones)
            Play(tone, output, random);
    }

    void Play(Tone tone, float[] output, Random random)
    {
        double seconds = Math.Min(tone.Length, Longest);
        int start = (int)(tone.Start * Rate);
        int length = Fitting(output, start, seconds + Release);
        double chance = Grains / Rate;
        var noise = new Noise(random);
        var first = Filter.Band(tone.Frequency, 1 / Width);
        // What rushes evenly hisses, unless it is narrowed twice.
        var second = Filter.Band(tone.Frequency, 1 / Width);
        double phase = random.NextDouble() * Math.Tau;
        double gust = 1;
        for (int i = 0; i < length; i++)
        {
            double grain = Grains == 0 || random.NextDouble() < chance ? noise.Next() : 0;
            double heard = first.Next(grain);
            if (Grains == 0)
                heard = second.Next(heard);
            double time = i / (double)Rate;
            if (Gusts > 0 && i % 64 == 0)
                gust = 1 - Gusts * (0.5 + 0.25 * (Math.Sin(time * 0.6 + phase) + Math.Sin(time * 1.7 + phase * 2)));
            output[start + i] += (float)(heard * gust * tone.Force * Swell(time, seconds));
        }
    }

    /// <summary>
    /// It rises from 0 to 1 and falls again. Where one goes while the next one comes, both together stay equally loud.
    /// </summary>
    double Swell(double time, double seconds) =>
        Math.Sqrt(Math.Clamp(time / Attack, 0, 1) * Math.Clamp((seconds + Release - time) / Release, 0, 1));
}
