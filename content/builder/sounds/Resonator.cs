namespace Korvo.ContentBuilder.Sounds;

/// <summary>The body of an instrument, or a throat. It resonates at fixed frequencies.</summary>
/// <param name="DryLevel">The volume of the sound without resonances.</param>
/// <param name="Resonances">The frequency of each resonance in hertz, its Q factor, and its volume.</param>
sealed record Resonator(double DryLevel, params (double Frequency, double Sharpness, double Volume)[] Resonances)
{
    public void Apply(float[] samples)
    {
        Filter[] filters =
        [
            .. Resonances.Select(resonance => Filter.BandPass(resonance.Frequency, resonance.Sharpness)),
        ];
        for (int i = 0; i < samples.Length; i++)
        {
            double output = DryLevel * samples[i];
            for (int r = 0; r < filters.Length; r++)
                output += Resonances[r].Volume * filters[r].Process(samples[i]);
            samples[i] = (float)output;
        }
    }
}
