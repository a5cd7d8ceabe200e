namespace Korvo.ContentBuilder.Sounds;

/// <summary>A plucked string, simulated as a wave that loses energy each time it is reflected.</summary>
/// <param name="DecaySeconds">Seconds until a note at A4 has faded out. Lower notes take longer.</param>
/// <param name="Damping">How much of its high frequencies the wave loses on each run, from 0 to 0.5.</param>
/// <param name="PluckPosition">
/// Where the string is plucked, as a fraction of its length. The middle sounds round.
/// </param>
/// <param name="ReleaseSeconds">Seconds that the string needs to slip off. A finger takes longer than a quill.</param>
sealed record PluckedString(double DecaySeconds, double Damping, double PluckPosition, double ReleaseSeconds)
    : DecayingInstrument
{
    const double Scratch = 0.06;

    /// <summary>Seconds until a finger (Muted) or the whole hand (Damped) has silenced the string.</summary>
    const double Muted = 0.25;
    const double Damped = 0.07;

    /// <summary>The frequency above which the damping decreases, because the string is short.</summary>
    const double Short = 600;
    const double MostKept = 0.9985;

    public override double TailSeconds => DecaySeconds * 1.5;

    protected override float[] RenderTone(Tone tone, Random random)
    {
        double rings = DecaySeconds * Math.Min(2, Math.Sqrt(440 / tone.Frequency));
        // If the hand does not stop the note at its end, a finger touches the string some time later.
        double free = tone.IsDamped ? tone.Length : tone.Length + 0.6 * rings;
        double silencing = tone.IsDamped ? Damped : Muted;
        var note = new float[(int)(Math.Min(rings, free + silencing) * Rate)];

        double period = Rate / tone.Frequency;
        double angle = Math.Tau / period;
        double dulls = Damping * Math.Min(1, Math.Pow(Short / tone.Frequency, 1.5));
        double across = 1 - dulls + dulls * Math.Cos(angle);
        double along = dulls * Math.Sin(angle);
        double late = Math.Atan2(along, across) / angle;
        double kept = Math.Pow(0.001, 1 / (rings * tone.Frequency)) / Math.Sqrt(across * across + along * along);
        kept = Math.Min(MostKept, kept);
        double length = period - late;
        int whole = (int)(length - 0.3);
        double part = length - whole;
        double share = (1 - part) / (1 + part);

        double finger = Math.Min(ReleaseSeconds * (1.5 - tone.Brightness) * Rate, period * 0.4);
        for (int i = 0, end = Math.Min(note.Length, (int)(period + finger)); i < end; i++)
        {
            double push = GetPulse(i, finger) - GetPulse(i - PluckPosition * period, finger);
            note[i] = (float)(push == 0 ? 0 : push + Scratch * (random.NextDouble() * 2 - 1));
        }

        var wave = new double[whole];
        double last = 0;
        double lastIn = 0;
        double lastOut = 0;
        double straight = kept * (1 - dulls);
        double dull = kept * dulls;
        for (int i = 0, at = 0; i < note.Length; i++)
        {
            double back = wave[at];
            // An all-pass filter adds the fraction of a sample by which the wave must be delayed.
            double delayed = share * (back - lastOut) + lastIn;
            lastIn = back;
            lastOut = delayed;
            double next = straight * delayed + dull * last + note[i];
            last = delayed;
            wave[at] = next;
            if (++at == whole)
                at = 0;
            note[i] = (float)next;
        }
        int muted = (int)(free * Rate);
        for (int i = muted; i < note.Length; i++)
            note[i] *= 1 - (i - muted) / (float)(silencing * Rate);
        return note;
    }

    static double GetPulse(double at, double width) =>
        at < 0 || at > width ? 0 : 0.5 - 0.5 * Math.Cos(Math.Tau * at / width);
}
