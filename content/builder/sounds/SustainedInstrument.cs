namespace Korvo.ContentBuilder.Sounds;

/// <summary>
/// A wind instrument, a bowed string or a voice. A note sounds for as long as it is played, and the notes of a melody
/// flow into each other.
/// </summary>
/// <param name="Attack">Seconds until a note reaches its volume.</param>
/// <param name="Release">Seconds until a note is silent.</param>
/// <param name="BreathNoise">The volume of the noise from the breath or the bow.</param>
/// <param name="VibratoDepth">How far the pitch of a long note goes up and down, as a fraction of it.</param>
/// <param name="Players">The number of players. Several are never quite in tune, which makes the sound wide.</param>
/// <param name="SoftHarmonics">The volume of the fundamental and of each harmonic in soft notes.</param>
/// <param name="LoudHarmonics">The volume of the fundamental and of each harmonic in loud notes.</param>
sealed record SustainedInstrument(
    double Attack,
    double Release,
    double BreathNoise,
    double VibratoDepth,
    int Players,
    double[] SoftHarmonics,
    double[] LoudHarmonics
) : Instrument
{
    const int WaveLength = 2048;

    /// <summary>The number of samples between two updates of the pitch and the volume, which change slowly.</summary>
    const int ControlEvery = 16;
    const double ControlSeconds = (double)ControlEvery / Rate;
    const double Detuning = 0.0035;
    const double VibratoRate = 5.2;

    /// <summary>Notes with a shorter pause between them, in seconds, belong to the same phrase.</summary>
    const double Touching = 0.02;
    const double TongueSeconds = 0.03;
    const double GlideSeconds = 0.012;

    /// <summary>Spreads the phases of the harmonics, so that their peaks do not coincide.</summary>
    const double Spread = 10;

    /// <summary>How far the pitch drifts at random, because no player holds it perfectly still.</summary>
    const double Drift = 0.0012;

    public override double TailSeconds => Release * 3 + 0.1;

    public override void Render(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        var waves = new Dictionary<int, (float[] Soft, float[] Hard)>();
        foreach (var phrase in GroupIntoPhrases(tones))
        {
            // Harmonics above the highest frequency cannot be recorded.
            int fitting = (int)(MaxFrequency / (phrase.Max(x => x.Frequency) * 1.03));
            if (!waves.TryGetValue(fitting, out var wave))
            {
                wave = (CreateWavetable(SoftHarmonics, fitting), CreateWavetable(LoudHarmonics, fitting));
                waves.Add(fitting, wave);
            }
            for (int player = 0; player < Players; player++)
                RenderPhrase(
                    phrase,
                    1 + Detuning * (player - (Players - 1) / 2.0),
                    wave.Soft,
                    wave.Hard,
                    output,
                    random
                );
        }
    }

    /// <summary>
    /// Groups notes into phrases. A note continues the phrase with the nearest pitch, so each tone of a chord has its
    /// own.
    /// </summary>
    static List<List<Tone>> GroupIntoPhrases(IReadOnlyList<Tone> tones)
    {
        var phrases = new List<List<Tone>>();
        var open = new List<List<Tone>>();
        foreach (var tone in tones.OrderBy(x => x.Start))
        {
            open.RemoveAll(x => x[^1].End < tone.Start - Touching);
            var before = open.Where(x => Math.Abs(x[^1].End - tone.Start) <= Touching)
                .MinBy(x => Math.Abs(Math.Log(x[^1].Frequency / tone.Frequency)));
            if (before == null)
            {
                before = [];
                phrases.Add(before);
                open.Add(before);
            }
            before.Add(tone);
        }
        return phrases;
    }

    void RenderPhrase(List<Tone> phrase, double tuning, float[] soft, float[] hard, float[] output, Random random)
    {
        int start = (int)(phrase[0].Start * Rate);
        double end = phrase[^1].End;
        int length = GetSampleCount(output, start, end - phrase[0].Start + Release * 3);

        var noise = new WhiteNoise(random);
        int index = 0;
        var tone = phrase[0];
        double at = random.NextDouble() * WaveLength;
        double pitch = tone.Frequency;
        double drift = 0;
        double trembling = random.NextDouble();
        double pace = VibratoRate * (0.94 + 0.12 * random.NextDouble());
        double level = 0;
        double aim = 0;
        double bright = 0;
        double speed = 0;
        var air = Filter.BandPass(Math.Min(MaxFrequency, tone.Frequency * 2.5), 0.8);
        for (int i = 0; i < length; i++)
        {
            if (i % ControlEvery == 0)
            {
                double now = (start + i) / (double)Rate;
                while (index + 1 < phrase.Count && phrase[index + 1].Start <= now)
                {
                    tone = phrase[++index];
                    air = Filter.BandPass(Math.Min(MaxFrequency, tone.Frequency * 2.5), 0.8);
                }
                double since = now - tone.Start;
                pitch += (tone.Frequency - pitch) * (1 - Math.Exp(-ControlSeconds / GlideSeconds));
                drift = drift * 0.995 + Drift * 0.14 * (random.NextDouble() * 2 - 1);
                // The vibrato begins a moment after the note.
                trembling += pace * ControlSeconds;
                double tremble = VibratoDepth * Math.Clamp((since - 0.18) * 3, 0, 1) * Math.Sin(Math.Tau * trembling);
                speed = pitch * tuning * (1 + drift + tremble) * WaveLength / Rate;
                aim = now >= end ? 0 : tone.Volume * GetEnvelope(tone, since, index > 0);
                double pass = now >= end ? Release : Attack;
                level += (aim - level) * (1 - Math.Exp(-ControlSeconds * 2.5 / pass));
                // Louder notes are also brighter, but their brightness changes a moment later.
                double shine = (tone with { Volume = Math.Max(0.01, level) }).Brightness + 4 * tremble;
                bright += (shine - bright) * 0.1;
            }
            at += speed;
            if (at >= WaveLength)
                at -= WaveLength;
            int from = (int)at;
            float between = (float)(at - from);
            float quiet = soft[from] + (soft[from + 1] - soft[from]) * between;
            float loud = hard[from] + (hard[from + 1] - hard[from]) * between;
            double wave = quiet + (loud - quiet) * bright;
            // The noise is strongest while the reed, the lip or the string releases.
            double rush = BreathNoise == 0 ? 0 : BreathNoise * air.Process(noise.Next()) * (1 + wave);
            output[start + i] += (float)((wave + rush) * level);
        }
    }

    /// <summary>Returns the volume during a note. It begins softly, unless it is slurred, and then swells.</summary>
    static double GetEnvelope(Tone tone, double secondsSinceStart, bool continuesPhrase)
    {
        double share = Math.Clamp(secondsSinceStart / tone.Length, 0, 1);
        double swell = 0.86 + 0.28 * Math.Sin(Math.PI * Math.Pow(share, 0.7)) * Math.Min(1, tone.Length);
        if (continuesPhrase && !tone.IsSlurred && secondsSinceStart < TongueSeconds)
            return 0.25 * swell;
        return swell;
    }

    /// <summary>Creates one period of the sound from its harmonics, with the same power for each instrument.</summary>
    static float[] CreateWavetable(double[] harmonics, int maxHarmonic)
    {
        var wave = new float[WaveLength + 1];
        double power = 0;
        for (int tone = 1; tone <= Math.Min(harmonics.Length, Math.Max(1, maxHarmonic)); tone++)
        {
            power += harmonics[tone - 1] * harmonics[tone - 1];
            double step = Math.Tau * tone / WaveLength;
            // If all harmonics had the same phase, each period would have a sharp peak, which sounds unnatural.
            double begin = Math.PI * tone * tone / Spread;
            for (int i = 0; i <= WaveLength; i++)
                wave[i] += (float)(harmonics[tone - 1] * Math.Sin(step * i + begin));
        }
        float volume = (float)(1 / Math.Sqrt(power));
        for (int i = 0; i <= WaveLength; i++)
            wave[i] *= volume;
        return wave;
    }

    /// <summary>Creates the harmonics of a bowed string or a reed. Each is quieter than the one below it.</summary>
    /// <param name="decibelsPerOctave">How much quieter the harmonics become with each octave.</param>
    public static double[] CreateHarmonics(double decibelsPerOctave, int count = 24) =>
        [.. Enumerable.Range(1, count).Select(tone => Math.Pow(tone, -decibelsPerOctave / 6))];
}
