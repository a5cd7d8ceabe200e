namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>A note as an instrument plays it. Times are in seconds.</summary>
/// <param name="Volume">1 is the usual volume, and 2 is twice as loud.</param>
/// <param name="IsSlurred">True if the note continues the one before it without a new attack.</param>
/// <param name="IsDamped">True if a hand stops the note at its end. Otherwise, it fades out.</param>
readonly record struct Tone(
    double Start,
    double Length,
    double Frequency,
    double Volume,
    bool IsSlurred = false,
    bool IsDamped = false
)
{
    const double SoftestVolume = 0.3;
    const double LoudestVolume = 2;

    public double End => Start + Length;

    /// <summary>From 0 to 1. Loud notes also sound brighter.</summary>
    public double Brightness =>
        Math.Clamp(Math.Log(Volume / SoftestVolume) / Math.Log(LoudestVolume / SoftestVolume), 0, 1);
}

/// <summary>An instrument that renders notes to samples.</summary>
abstract record Instrument
{
    protected const int SampleRate = Mixer.SampleRate;

    /// <summary>The highest frequency that can be recorded, in hertz.</summary>
    internal const double MaxFrequency = 0.45 * SampleRate;

    /// <summary>For how many seconds a note may sound after its end.</summary>
    public virtual double TailSeconds => 0.5;

    /// <summary>Resonates with all notes of the instrument; null for none.</summary>
    public Resonator Resonator { get; init; }

    /// <summary>Renders the notes and adds them to the output.</summary>
    public abstract void Render(IReadOnlyList<Tone> tones, float[] output, Random random);

    /// <summary>Returns how many samples of a note with this length fit into the output.</summary>
    protected static int GetSampleCount(float[] output, int start, double seconds) =>
        Math.Max(0, Math.Min(output.Length - start, (int)(seconds * SampleRate)));
}

/// <summary>An instrument whose notes fade out by themselves, such as a plucked string or a drum.</summary>
abstract record DecayingInstrument : Instrument
{
    /// <summary>How many seconds of a note decide how loud it seems.</summary>
    const double LoudnessSeconds = 0.15;

    /// <summary>In how many versions a repeated note is rendered. Listeners do not notice more.</summary>
    const int VariantCount = 3;
    const double LengthStep = 0.1;
    const double VolumeStep = 1.2;

    public override void Render(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        var rendered = new Dictionary<(Tone, int), float[]>();
        foreach (var tone in tones)
        {
            // Tones that differ only a little share a rendered note. Its volume only affects how bright it sounds.
            var rounded = new Tone(
                0,
                LengthStep * Math.Ceiling(tone.Length / LengthStep),
                tone.Frequency,
                Math.Pow(VolumeStep, Math.Round(Math.Log(tone.Volume, VolumeStep))),
                IsDamped: tone.IsDamped
            );
            int variant = random.Next(VariantCount);
            if (!rendered.TryGetValue((rounded, variant), out float[] note))
            {
                note = RenderTone(rounded, random);
                Normalize(note);
                rendered.Add((rounded, variant), note);
            }

            int start = (int)(tone.Start * SampleRate);
            float volume = (float)tone.Volume;
            for (int i = 0, end = Math.Min(note.Length, output.Length - start); i < end; i++)
                output[start + i] += note[i] * volume;
        }
    }

    /// <summary>Gives all notes the same loudness.</summary>
    static void Normalize(float[] note)
    {
        const double TinyPower = 1e-12; // Silence must not lead to a division by zero.
        double power = 0;
        for (int i = 0, count = Math.Min(note.Length, (int)(LoudnessSeconds * SampleRate)); i < count; i++)
            power += note[i] * note[i];

        float volume = (float)(1 / Math.Sqrt(power / (LoudnessSeconds * SampleRate) + TinyPower));
        for (int i = 0; i < note.Length; i++)
            note[i] *= volume;
    }

    protected abstract float[] RenderTone(Tone tone, Random random);
}
