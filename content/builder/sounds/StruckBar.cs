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
    const double MaxDetuning = 0.002;

    public override double TailSeconds => DecaySeconds * 2;

    protected override float[] RenderTone(Tone tone, Random random)
    {
        double decaySeconds = DecaySeconds * Math.Min(2, Math.Sqrt(440 / tone.Frequency));
        var note = new float[(int)(decaySeconds * SampleRate)];
        foreach (var (ratio, volume) in Partials)
        {
            double frequency = tone.Frequency * ratio * (1 + MaxDetuning * (random.NextDouble() - 0.5));
            if (frequency > MaxFrequency)
                continue;
            double time = decaySeconds / (1 + HighDamping * (ratio - 1));
            double decayFactor = Math.Pow(0.001, 1 / (time * SampleRate));
            double angle = Math.Tau * frequency / SampleRate;
            // A soft hit has hardly any high partials.
            double loudness = volume * Math.Pow(0.4 + 0.8 * tone.Brightness, Math.Log2(ratio + 1) - 1);
            // Each sample of a decaying sine wave follows from the two before it.
            double last = 0;
            double beforeLast = -loudness * Math.Sin(angle) / decayFactor;
            double step = 2 * decayFactor * Math.Cos(angle);
            double loss = decayFactor * decayFactor;
            for (int i = 0, end = Math.Min(note.Length, (int)(time * SampleRate)); i < end; i++)
            {
                double next = step * last - loss * beforeLast;
                note[i] += (float)last;
                beforeLast = last;
                last = next;
            }
        }
        var noise = new WhiteNoise(random);
        var knockFilter = Filter.LowPass(Math.Min(6000, tone.Frequency * 5), 0.7);
        // After six times this time, the knock is inaudible.
        for (int i = 0, end = Math.Min(note.Length, (int)(KnockSeconds * 6 * SampleRate)); i < end; i++)
            note[i] += (float)(
                KnockVolume * knockFilter.Process(noise.Next()) * Math.Exp(-i / (KnockSeconds * SampleRate))
            );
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
        var note = new float[(int)(DecaySeconds * SampleRate)];
        foreach (var (ratio, volume) in Partials)
        {
            double phase = 0;
            double decayFactor = Math.Pow(0.001, ratio / (DecaySeconds * SampleRate));
            double loudness = volume;
            double pitchRise = PitchDrop; // falls to 0
            double pitchDecay = Math.Exp(-1 / (FallSeconds * SampleRate));
            for (int i = 0; i < note.Length; i++)
            {
                phase += Math.Tau * tone.Frequency * ratio * (1 + pitchRise) / SampleRate;
                pitchRise *= pitchDecay;
                loudness *= decayFactor;
                note[i] += (float)(Math.Sin(phase) * loudness);
            }
        }
        var noise = new WhiteNoise(random);
        var slapFilter = Filter.BandPass(SlapFrequency, 0.6);
        double slapVolume = SlapVolume * (0.5 + tone.Brightness);
        // After six times this time, the slap is inaudible.
        for (int i = 0, end = Math.Min(note.Length, (int)(SlapSeconds * 6 * SampleRate)); i < end; i++)
            note[i] += (float)(
                slapVolume * slapFilter.Process(noise.Next()) * Math.Exp(-i / (SlapSeconds * SampleRate))
            );
        return note;
    }
}
