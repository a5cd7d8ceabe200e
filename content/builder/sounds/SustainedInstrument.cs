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
    const int WavetableLength = 2048;

    /// <summary>The number of samples between two updates of the pitch and the volume, which change slowly.</summary>
    const int ControlInterval = 16;
    const double ControlSeconds = (double)ControlInterval / SampleRate;
    const double Detuning = 0.0035;
    const double VibratoRate = 5.2;

    /// <summary>Notes with a shorter pause between them, in seconds, belong to the same phrase.</summary>
    const double MaxPhrasePause = 0.02;
    const double TongueSeconds = 0.03;
    const double GlideSeconds = 0.012;

    /// <summary>Spreads the phases of the harmonics, so that their peaks do not coincide.</summary>
    const double PhaseSpread = 10;

    /// <summary>How far the pitch drifts at random, because no player holds it perfectly still.</summary>
    const double MaxPitchDrift = 0.0012;

    public override double TailSeconds => Release * 3 + 0.1;

    public override void Render(IReadOnlyList<Tone> tones, float[] output, Random random)
    {
        var waves = new Dictionary<int, (float[] Soft, float[] Loud)>();
        foreach (var phrase in GroupIntoPhrases(tones))
        {
            // Harmonics above the highest frequency cannot be recorded. The vibrato raises the pitch by up to 3 %.
            int harmonicCount = (int)(MaxFrequency / (phrase.Max(x => x.Frequency) * 1.03));
            if (!waves.TryGetValue(harmonicCount, out var wave))
            {
                wave = (CreateWavetable(SoftHarmonics, harmonicCount), CreateWavetable(LoudHarmonics, harmonicCount));
                waves.Add(harmonicCount, wave);
            }

            for (int player = 0; player < Players; player++)
                RenderPhrase(
                    phrase,
                    1 + Detuning * (player - (Players - 1) / 2.0),
                    wave.Soft,
                    wave.Loud,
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
        var openPhrases = new List<List<Tone>>();
        foreach (var tone in tones.OrderBy(x => x.Start))
        {
            openPhrases.RemoveAll(x => x[^1].End < tone.Start - MaxPhrasePause);
            // A phrase whose last note is still sounding cannot continue with this one.
            var phrase = openPhrases
                .Where(x => Math.Abs(x[^1].End - tone.Start) <= MaxPhrasePause)
                .MinBy(x => Math.Abs(Math.Log(x[^1].Frequency / tone.Frequency)));
            if (phrase == null)
            {
                phrase = [];
                phrases.Add(phrase);
                openPhrases.Add(phrase);
            }
            phrase.Add(tone);
        }
        return phrases;
    }

    void RenderPhrase(List<Tone> phrase, double tuning, float[] soft, float[] loud, float[] output, Random random)
    {
        int start = (int)(phrase[0].Start * SampleRate);
        double end = phrase[^1].End;
        int length = GetSampleCount(output, start, end - phrase[0].Start + Release * 3);

        var noise = new WhiteNoise(random);
        int index = 0;
        var tone = phrase[0];
        double position = random.NextDouble() * WavetableLength;
        double pitch = tone.Frequency;
        double drift = 0;
        double vibratoPhase = random.NextDouble();
        double vibratoRate = VibratoRate * (0.94 + 0.12 * random.NextDouble());
        double level = 0;
        double targetLevel = 0;
        double brightness = 0;
        double speed = 0;
        var breathFilter = Filter.BandPass(Math.Min(MaxFrequency, tone.Frequency * 2.5), 0.8);
        for (int i = 0; i < length; i++)
        {
            if (i % ControlInterval == 0)
            {
                double now = (start + i) / (double)SampleRate;
                while (index + 1 < phrase.Count && phrase[index + 1].Start <= now)
                {
                    tone = phrase[++index];
                    breathFilter = Filter.BandPass(Math.Min(MaxFrequency, tone.Frequency * 2.5), 0.8);
                }

                double secondsSinceStart = now - tone.Start;
                pitch += (tone.Frequency - pitch) * (1 - Math.Exp(-ControlSeconds / GlideSeconds));
                drift = drift * 0.995 + MaxPitchDrift * 0.14 * (random.NextDouble() * 2 - 1);
                // The vibrato begins a moment after the note.
                vibratoPhase += vibratoRate * ControlSeconds;
                double vibrato =
                    VibratoDepth * Math.Clamp((secondsSinceStart - 0.18) * 3, 0, 1) * Math.Sin(Math.Tau * vibratoPhase);
                speed = pitch * tuning * (1 + drift + vibrato) * WavetableLength / SampleRate;

                targetLevel =
                    now >= end ? 0 : tone.Volume * GetEnvelope(tone, secondsSinceStart, continuesPhrase: index > 0);
                double changeSeconds = now >= end ? Release : Attack;
                level += (targetLevel - level) * (1 - Math.Exp(-ControlSeconds * 2.5 / changeSeconds));
                // Louder notes are also brighter, but their brightness changes a moment later.
                double targetBrightness = (tone with { Volume = Math.Max(0.01, level) }).Brightness + 4 * vibrato;
                brightness += (targetBrightness - brightness) * 0.1;
            }

            position += speed;
            if (position >= WavetableLength)
                position -= WavetableLength;
            int from = (int)position;
            float fraction = (float)(position - from);
            float softSample = soft[from] + (soft[from + 1] - soft[from]) * fraction;
            float loudSample = loud[from] + (loud[from + 1] - loud[from]) * fraction;
            double wave = softSample + (loudSample - softSample) * brightness;

            // The noise is strongest while the reed, the lip or the string releases.
            double breath = BreathNoise == 0 ? 0 : BreathNoise * breathFilter.Process(noise.Next()) * (1 + wave);
            output[start + i] += (float)((wave + breath) * level);
        }
    }

    /// <summary>
    /// Returns the volume during a note, which swells and falls again. Short notes swell less. Between two notes that
    /// are not slurred, the sound is interrupted for a moment.
    /// </summary>
    static double GetEnvelope(Tone tone, double secondsSinceStart, bool continuesPhrase)
    {
        double progress = Math.Clamp(secondsSinceStart / tone.Length, 0, 1);
        // From 86 % at both ends up to 114 %, a little before the middle.
        double swell = 0.86 + 0.28 * Math.Sin(Math.PI * Math.Pow(progress, 0.7)) * Math.Min(1, tone.Length);
        bool isInterrupted = continuesPhrase && !tone.IsSlurred && secondsSinceStart < TongueSeconds;
        return isInterrupted ? 0.25 * swell : swell;
    }

    /// <summary>Creates one period of the sound from its harmonics, with the same power for each instrument.</summary>
    static float[] CreateWavetable(double[] harmonics, int maxHarmonic)
    {
        var wave = new float[WavetableLength + 1];
        double power = 0;
        for (int tone = 1; tone <= Math.Min(harmonics.Length, Math.Max(1, maxHarmonic)); tone++)
        {
            power += harmonics[tone - 1] * harmonics[tone - 1];
            double step = Math.Tau * tone / WavetableLength;
            // If all harmonics had the same phase, each period would have a sharp peak, which sounds unnatural.
            double begin = Math.PI * tone * tone / PhaseSpread;
            for (int i = 0; i <= WavetableLength; i++)
                wave[i] += (float)(harmonics[tone - 1] * Math.Sin(step * i + begin));
        }
        float volume = (float)(1 / Math.Sqrt(power));
        for (int i = 0; i <= WavetableLength; i++)
            wave[i] *= volume;
        return wave;
    }

    /// <summary>Creates the harmonics of a bowed string or a reed. Each is quieter than the one below it.</summary>
    /// <param name="decibelsPerOctave">How much quieter the harmonics become with each octave.</param>
    public static double[] CreateHarmonics(double decibelsPerOctave, int count = 24) =>
        [.. Enumerable.Range(1, count).Select(tone => Math.Pow(tone, -decibelsPerOctave / 6))];
}
