namespace Korvo.ContentBuilder.Sounds;

/// <summary>A stiff object that is struck, such as a bell. Its high partials fade out first.</summary>
/// <param name="DecaySeconds">Seconds until a note at A4 has faded out. Lower notes take longer.</param>
/// <param name="HighDamping">How much faster the higher partials fade out.</param>
/// <param name="KnockVolume">The volume of the hit itself.</param>
/// <param name="Partials">The frequency of each partial relative to the note, and its volume.</param>
sealed record StruckBar(
    double DecaySeconds,
    double HighDamping,
    double KnockVolume,
    params (double Ratio, double Volume)[] Partials
) : DecayingInstrument
{
    const double KnockSeconds = 0.006;
    const double Detuned = 0.002;

    public override double TailSeconds => DecaySeconds * 2;

    protected override float[] RenderTone(Tone tone, Random random)
    {
        double rings = DecaySeconds * Math.Min(2, Math.Sqrt(440 / tone.Frequency));
        var note = new float[(int)(rings * Rate)];
        foreach (var (ratio, volume) in Partials)
        {
            double frequency = tone.Frequency * ratio * (1 + Detuned * (random.NextDouble() - 0.5));
            if (frequency > MaxFrequency)
                continue;
            double time = rings / (1 + HighDamping * (ratio - 1));
            double fall = Math.Pow(0.001, 1 / (time * Rate));
            double angle = Math.Tau * frequency / Rate;
            // A soft hit has hardly any high partials.
            double loudness = volume * Math.Pow(0.4 + 0.8 * tone.Brightness, Math.Log2(ratio + 1) - 1);
            // Each sample of a decaying sine wave follows from the two before it.
            double last = 0;
            double beforeLast = -loudness * Math.Sin(angle) / fall;
            double step = 2 * fall * Math.Cos(angle);
            double loss = fall * fall;
            for (int i = 0, end = Math.Min(note.Length, (int)(time * Rate)); i < end; i++)
            {
                double next = step * last - loss * beforeLast;
                note[i] += (float)last;
                beforeLast = last;
                last = next;
            }
        }
        var noise = new WhiteNoise(random);
        var thud = Filter.LowPass(Math.Min(6000, tone.Frequency * 5), 0.7);
        for (int i = 0, end = Math.Min(note.Length, (int)(KnockSeconds * 6 * Rate)); i < end; i++)
            note[i] += (float)(KnockVolume * thud.Process(noise.Next()) * Math.Exp(-i / (KnockSeconds * Rate)));
        return note;
    }
}

/// <summary>A drum. Its skin is tighter just after the hit, so the pitch falls.</summary>
/// <param name="DecaySeconds">Seconds until a note has faded out.</param>
/// <param name="PitchDrop">How much higher the pitch is at the start, as a fraction.</param>
/// <param name="SlapVolume">The volume of the hit on the skin. Of a low drum, small speakers play little else.</param>
/// <param name="SlapFrequency">In hertz.</param>
/// <param name="SlapSeconds">How long the skin rattles, or the objects on it.</param>
sealed record Drum(double DecaySeconds, double PitchDrop, double SlapVolume, double SlapFrequency, double SlapSeconds)
    : DecayingInstrument
{
    const double FallSeconds = 0.035;
    static readonly (double Ratio, double Volume)[] Partials = [(1, 1), (1.59, 0.45), (2.14, 0.3), (2.65, 0.16)];

    protected override float[] RenderTone(Tone tone, Random random)
    {
        var note = new float[(int)(DecaySeconds * Rate)];
        foreach (var (ratio, volume) in Partials)
        {
            double phase = 0;
            double fall = Math.Pow(0.001, ratio / (DecaySeconds * Rate));
            double loudness = volume;
            double tight = PitchDrop;
            double relaxes = Math.Exp(-1 / (FallSeconds * Rate));
            for (int i = 0; i < note.Length; i++)
            {
                phase += Math.Tau * tone.Frequency * ratio * (1 + tight) / Rate;
                tight *= relaxes;
                loudness *= fall;
                note[i] += (float)(Math.Sin(phase) * loudness);
            }
        }
        var noise = new WhiteNoise(random);
        var stick = Filter.BandPass(SlapFrequency, 0.6);
        double loud = SlapVolume * (0.5 + tone.Brightness);
        for (int i = 0, end = Math.Min(note.Length, (int)(SlapSeconds * 6 * Rate)); i < end; i++)
            note[i] += (float)(loud * stick.Process(noise.Next()) * Math.Exp(-i / (SlapSeconds * Rate)));
        return note;
    }
}
