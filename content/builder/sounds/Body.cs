namespace Korvo.ContentBuilder.Sounds;

/// <summary>The wood or the throat around a sound: it rings along at heights of its own, whatever is played.</summary>
/// <param name="Direct">How much of the sound goes past it.</param>
/// <param name="Rings">In hertz, how narrow, and how loud.</param>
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
