namespace Korvo.ContentBuilder.Sounds;

/// <summary>The body of an instrument, or a throat. It resonates at fixed frequencies.</summary>
/// <param name="DryLevel">The volume of the sound without resonances.</param>
/// <param name="Resonances">The frequency of each resonance in hertz, its Q factor, and its volume.</param>
sealed record Body(double Direct, params (double Frequency, double Sharpness, double Volume)[] Rings)
{
    public void RingAlong(float[] sound)
    {
        Filter[] rings = [.. Rings.Select(ring => Filter.Band(ring.Frequency, ring.Sharpness))];
        for (int i = 0; i < sound.Length; i++)
        {
            double heard = Direct * sound[i];
            for (int r = 0; r < rings.Length; r++)
                heard += Rings[r].Volume * rings[r].Next(sound[i]);
            sound[i] = (float)heard;
        }
    }
}
