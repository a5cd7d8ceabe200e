namespace Korvo.ContentBuilder.Sounds;

/// <summary>The body of an instrument, or a throat. It resonates at fixed frequencies.</summary>
/// <param name="DryLevel">The volume of the sound without resonances.</param>
/// <param name="Resonances">The frequency of each resonance in hertz, its Q factor, and its volume.</param>
sealed record Resonator(double DryLevel, params (double Frequency, double Sharpness, double Volume)[] Resonances)
{
    public void Apply(float[] sound)
    {
        Filter[] rings = [.. Resonances.Select(ring => Filter.BandPass(ring.Frequency, ring.Sharpness))];
        for (int i = 0; i < sound.Length; i++)
        {
            double heard = DryLevel * sound[i];
            for (int r = 0; r < rings.Length; r++)
                heard += Resonances[r].Volume * rings[r].Process(sound[i]);
            sound[i] = (float)heard;
        }
    }
}
