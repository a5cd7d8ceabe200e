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
    const double ScratchVolume = 0.06;

    /// <summary>Seconds until a finger (Muted) or the whole hand (Damped) has silenced the string.</summary>
    const double FingerMuteSeconds = 0.25;
    const double HandMuteSeconds = 0.07;

    /// <summary>The frequency above which the damping decreases, because the string is short.</summary>
    const double ShortStringFrequency = 600;
    const double MaxFeedback = 0.9985;

    public override double TailSeconds => DecaySeconds * 1.5;

    protected override float[] RenderTone(Tone tone, Random random)
    {
        double decaySeconds = DecaySeconds * Math.Min(2, Math.Sqrt(440 / tone.Frequency));
        // If the hand does not stop the note at its end, a finger touches the string some time later.
        double freeSeconds = tone.IsDamped ? tone.Length : tone.Length + 0.6 * decaySeconds;
        double muteSeconds = tone.IsDamped ? HandMuteSeconds : FingerMuteSeconds;
        var note = new float[(int)(Math.Min(decaySeconds, freeSeconds + muteSeconds) * SampleRate)];

        double period = SampleRate / tone.Frequency;
        double angle = Math.Tau / period;
        double damping = Damping * Math.Min(1, Math.Pow(ShortStringFrequency / tone.Frequency, 1.5));
        double across = 1 - damping + damping * Math.Cos(angle);
        double along = damping * Math.Sin(angle);
        double filterDelay = Math.Atan2(along, across) / angle;
        double feedback =
            Math.Pow(0.001, 1 / (decaySeconds * tone.Frequency)) / Math.Sqrt(across * across + along * along);
        feedback = Math.Min(MaxFeedback, feedback);

        double length = period - filterDelay;
        int wholeSamples = (int)(length - 0.3);
        double part = length - wholeSamples;
        double allPassFactor = (1 - part) / (1 + part);

        double releaseSamples = Math.Min(ReleaseSeconds * (1.5 - tone.Brightness) * SampleRate, period * 0.4);
        for (int i = 0, end = Math.Min(note.Length, (int)(period + releaseSamples)); i < end; i++)
        {
            double pulse = GetPulse(i, releaseSamples) - GetPulse(i - PluckPosition * period, releaseSamples);
            note[i] = (float)(pulse == 0 ? 0 : pulse + ScratchVolume * (random.NextDouble() * 2 - 1));
        }

        var wave = new double[wholeSamples];
        double last = 0;
        double lastIn = 0;
        double lastOut = 0;
        double directFactor = feedback * (1 - damping);
        double lastFactor = feedback * damping;
        for (int i = 0, at = 0; i < note.Length; i++)
        {
            double reflected = wave[at];
            // An all-pass filter adds the fraction of a sample by which the wave must be delayed.
            double delayed = allPassFactor * (reflected - lastOut) + lastIn;
            lastIn = reflected;
            lastOut = delayed;
            double next = directFactor * delayed + lastFactor * last + note[i];
            last = delayed;
            wave[at] = next;
            if (++at == wholeSamples)
                at = 0;
            note[i] = (float)next;
        }

        int muted = (int)(freeSeconds * SampleRate);
        for (int i = muted; i < note.Length; i++)
            note[i] *= 1 - (i - muted) / (float)(muteSeconds * SampleRate);
        return note;
    }

    static double GetPulse(double at, double width) =>
        at < 0 || at > width ? 0 : 0.5 - 0.5 * Math.Cos(Math.Tau * at / width);
}
