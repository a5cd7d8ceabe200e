namespace Korvo.ContentBuilder.Sounds;

/// <summary>
/// A string that is plucked: a wave runs along it, is thrown back at its ends, and loses a little each time.
/// </summary>
/// <param name="Rings">Seconds until a note A4 has died away; lower ones ring longer.</param>
/// <param name="Dulls">How much of its brightness each way takes, from 0 to 0.5.</param>
/// <param name="Place">Where it is plucked, as a part of its length: in the middle it is round, near the end thin.</param>
/// <param name="Finger">Seconds that the string needs to slip off: a finger takes longer than a quill.</param>
sealed record Plucked(double Rings, double Dulls, double Place, double Finger) : Hit
{
    const double Scratch = 0.06;

    /// <summary>Seconds until a finger, or the whole hand, has silenced it.</summary>
    const double Muted = 0.25;
    const double Damped = 0.07;

    /// <summary>Above this the string is too short to lose much of its brightness.</summary>
    const double Short = 600;
    const double MostKept = 0.9985;

    public override double Rest => Rings * 1.5;

    protected override float[] Play(Tone tone, Random random)
    {
        double rings = Rings * Math.Min(2, Math.Sqrt(440 / tone.Frequency));
        // If the hand does not do it at once, a finger comes down on the string some time after the note.
        double free = tone.IsDamped ? tone.Length : tone.Length + 0.6 * rings;
        double silencing = tone.IsDamped ? Damped : Muted;
        var note = new float[(int)(Math.Min(rings, free + silencing) * Rate)];

        double period = Rate / tone.Frequency;
        double angle = Math.Tau / period;
        double dulls = Dulls * Math.Min(1, Math.Pow(Short / tone.Frequency, 1.5));
        double across = 1 - dulls + dulls * Math.Cos(angle);
        double along = dulls * Math.Sin(angle);
        double late = Math.Atan2(along, across) / angle;
        double kept = Math.Pow(0.001, 1 / (rings * tone.Frequency)) / Math.Sqrt(across * across + along * along);
        kept = Math.Min(MostKept, kept);
        double length = period - late;
        int whole = (int)(length - 0.3);
        double part = length - whole;
        double share = (1 - part) / (1 + part);

        double finger = Math.Min(Finger * (1.5 - tone.Hardness) * Rate, period * 0.4);
        for (int i = 0, end = Math.Min(note.Length, (int)(period + finger)); i < end; i++)
        {
            double push = Push(i, finger) - Push(i - Place * period, finger);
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
            // What lies between two samples is passed on by a filter that only delays.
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

    static double Push(double at, double width) =>
        at < 0 || at > width ? 0 : 0.5 - 0.5 * Math.Cos(Math.Tau * at / width);
}
