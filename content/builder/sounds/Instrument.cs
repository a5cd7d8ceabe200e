namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>One note as a player plays it; times in seconds.</summary>
/// <param name="Force">How loud: 1 is usual, 2 twice as much.</param>
/// <param name="IsSlurred">It grows out of the note before, instead of beginning anew.</param>
/// <param name="IsDamped">A hand ends it, instead of letting it ring.</param>
readonly record struct Tone(
    double Start,
    double Length,
    double Frequency,
    double Force,
    bool IsSlurred = false,
    bool IsDamped = false
)
{
    const double Softest = 0.3;
    const double Hardest = 2;

    public double End => Start + Length;

    /// <summary>From 0 to 1. What is played harder does not only sound louder but also brighter.</summary>
    public double Hardness => Math.Clamp(Math.Log(Force / Softest) / Math.Log(Hardest / Softest), 0, 1);
}

/// <summary>Makes sound of notes.</summary>
abstract record Instrument
{
    protected const int Rate = Mixer.Rate;

    /// <summary>The highest tone that can be recorded, in hertz.</summary>
    internal const double Highest = 0.45 * Rate;

    /// <summary>Seconds after a note in which it may ring.</summary>
    public virtual double Rest => 0.5;

    /// <summary>What rings along with everything that is played on it.</summary>
    public Body Body { get; init; }

    /// <summary>Adds the notes to what is heard already.</summary>
    public abstract void Play(IReadOnlyList<Tone> tones, float[] output, Random random);

    /// <summary>How many samples of a note that lasts so long still fit.</summary>
    protected static int Fitting(float[] output, int at, double seconds) =>
        Math.Max(0, Math.Min(output.Length - at, (int)(seconds * Rate)));
}

/// <summary>An instrument on which each note sounds for itself, and dies away by itself.</summary>
abstract record Hit : Instrument
{
    /// <summary>The ear judges by the beginning how loud such a note is.</summary>
    const double JudgedSeconds = 0.15;

    /// <summary>Nobody plays a note twice alike, but nobody hears more than a few differences either.</summary>
    const int Variants = 3;
    const double StepOfLength = 0.1;
    const double StepOfForce = 1.2;

    public override void Play(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        var played = new Dictionary<(Tone, int), float[]>();
        foreach (var tone in tones)
        {
            var alike = new Tone(
                0,
                StepOfLength * Math.Ceiling(tone.Length / StepOfLength),
                tone.Frequency,
                Math.Pow(StepOfForce, Math.Round(Math.Log(tone.Force, StepOfForce))),
                IsDamped: tone.IsDamped
            );
            int variant = random.Next(Variants);
            if (!played.TryGetValue((alike, variant), out float[] note))
            {
                note = Play(alike, random);
                Level(note);
                played.Add((alike, variant), note);
            }
            int start = (int)(tone.Start * Rate);
            float force = (float)tone.Force;
            for (int i = 0, end = Math.Min(note.Length, output.Length - start); i < end; i++)
                output[start + i] += note[i] * force;
        }
    }

    static void Level(float[] note)
    {
        double power = 0;
        for (int i = 0, judged = Math.Min(note.Length, (int)(JudgedSeconds * Rate)); i < judged; i++)
            power += note[i] * note[i];
        float volume = (float)(1 / Math.Sqrt(power / (JudgedSeconds * Rate) + 1e-12));
        for (int i = 0; i < note.Length; i++)
            note[i] *= volume;
    }

    protected abstract float[] Play(Tone tone, Random random);
}
