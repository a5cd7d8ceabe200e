namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// Renders the layers of a sound as musicians play them: with an accent on the first beat of a bar, with breaths and
/// phrases, and never quite exactly.
/// </summary>
/// <param name="take">The number of the take. Takes of the same sound differ a little.</param>
/// <param name="repeats">If true, layers that are shorter than the part are repeated.</param>
/// <param name="offPitch">How far the pitch of takes may differ, as a fraction; 0 if they must be in tune.</param>
sealed class LayerRenderer(SoundPart part, int take, bool repeats, double offPitch = 0)
{
    /// <summary>The random differences of notes in time (seconds) and volume, because no musician is exact.</summary>
    const double MaxRandomDelay = 0.007;
    const double RandomVolume = 0.12;

    /// <summary>The random difference in volume between the instruments of different takes.</summary>
    const double RandomBalance = 0.3;

    /// <summary>The pitch of each take, from -1 for the lowest to 1 for the highest.</summary>
    static readonly double[] TakePitches = [0, 1, -1, 0.5];

    const double FirstBeatAccent = 1.28;
    const double HalfBarAccent = 1.08;
    const double OffBeatAccent = 0.84;
    const double PhraseEndVolume = 0.86;

    /// <summary>Higher notes are played louder. With this exponent, it is about 20 % for each octave.</summary>
    const double PitchVolumeExponent = 0.26;

    const double GraceSeconds = 0.07;
    const double MaxBreathFraction = 0.3;
    const double MaxBreathSeconds = 0.16;

    /// <summary>Renders a single layer in one channel, with the volume that it has among the others.</summary>
    public float[] Render(SoundLayer layer, int index)
    {
        // Each layer of each take has its own random numbers, and they are the same in every build.
        var random = new Random(index + 100 * take);
        Tone[] tones = [.. CreateTones(layer, random).OrderBy(x => x.Start)];
        double seconds = Math.Max(part.Seconds, tones.Select(x => x.End).DefaultIfEmpty().Max());
        var sound = new float[(int)((seconds + layer.Instrument.TailSeconds) * Mixer.SampleRate) + 1];
        layer.Instrument.Render(tones, sound, random);
        layer.Instrument.Resonator?.Apply(sound);

        double loudness = Loudness.Measure(sound);
        float volume =
            loudness <= Loudness.Silence ? 0 : (float)(layer.Volume * part.Volume * Math.Pow(10, -loudness / 20));
        if (take > 0)
            volume *= (float)(1 + RandomBalance * (random.NextDouble() * 2 - 1));
        for (int i = 0; i < sound.Length; i++)
            sound[i] *= volume;
        return sound;
    }

    IEnumerable<Tone> CreateTones(SoundLayer layer, Random random)
    {
        double length = layer.StepCount * layer.StepLength;
        double rounds = repeats ? part.Length / length : 1;
        if (Math.Abs(rounds - Math.Round(rounds)) > 0.001)
            throw new FormatException(
                $"instrument {part.Layers.IndexOf(layer) + 1} has {length:0.##} beats, which does not fit into the {part.Length:0.##} beats of the part"
            );

        double pitch = 1 + offPitch * TakePitches[take % TakePitches.Length];
        SoundNote[] notes = [.. layer.Notes.Where(note => note.Choice.IsInTake(take))];
        var starts = notes.ToLookup(note => note.Start);
        double meanFrequency = Math.Exp(
            notes.Select(note => Math.Log(GetFrequency(layer, note, beat: 0))).DefaultIfEmpty().Average()
        );
        for (int round = 0; round < Math.Round(rounds); round++)
        {
            foreach (var note in notes)
            {
                double beat = round * length + note.Start * layer.StepLength;
                double end = beat + note.Length * layer.StepLength;
                double frequency = GetFrequency(layer, note, beat);
                double start = part.ToSeconds(beat);
                double seconds = (part.ToSeconds(end) - start) * layer.HeldFraction;

                bool isLast = note.EndsWithBreath || !starts.Contains(note.End);
                if (note.EndsWithBreath)
                    seconds -= Math.Min(seconds * MaxBreathFraction, MaxBreathSeconds);
                double volume = note.Volume * part.GetVolume(beat) * GetAccent(beat) * (isLast ? PhraseEndVolume : 1);
                volume *= Math.Pow(frequency / meanFrequency, PitchVolumeExponent);

                // Only the first take of a sound without a tempo is played exactly.
                if (part.Tempo > 0 || take > 0)
                {
                    volume *= 1 + RandomVolume * (random.NextDouble() * 2 - 1);
                    // The note keeps its length, so that notes without a pause between them still touch.
                    double delay = MaxRandomDelay * random.NextDouble();
                    start += delay;
                }

                if (note.GraceFrequency > 0)
                {
                    yield return new(start, GraceSeconds, note.GraceFrequency, volume * 0.8);
                    start += GraceSeconds;
                    seconds -= GraceSeconds;
                }

                // A repeated note needs a new attack, because otherwise nobody hears that it is a new one.
                bool isRepeated =
                    note.Frequency > 0 && notes.Any(x => x.End == note.Start && x.Frequency == note.Frequency);
                // The notes of chords are always slurred. In a melody, a note on the beat has a new attack.
                bool flows = starts[note.Start].Count() > 1 || beat % 1 > 0.01;
                bool isSlurred = note.GraceFrequency > 0 || flows && !isRepeated;
                yield return new(
                    start,
                    Math.Max(0.01, seconds),
                    frequency * pitch,
                    volume,
                    isSlurred,
                    IsDamped: layer.HeldFraction < 1
                );
            }
        }
    }

    double GetFrequency(SoundLayer layer, SoundNote note, double beat) =>
        note.ChordTone == 0
            ? note.Frequency
            : part.GetChord(beat)
                .GetFrequency(
                    note.ChordTone,
                    Math.Max(layer.MinFrequency, layer.MinBassFrequency),
                    layer.MinBassFrequency > 0
                );

    /// <summary>Returns how much a beat is accented, as a factor for its volume.</summary>
    double GetAccent(double beat)
    {
        if (part.BeatsPerBar == 0)
            return 1;
        double inBar = beat % part.BeatsPerBar;
        if (inBar < 0.001)
            return FirstBeatAccent;
        if (part.BeatsPerBar % 2 == 0 && Math.Abs(inBar - part.BeatsPerBar / 2) < 0.001)
            return HalfBarAccent;
        bool isBeat = inBar % (part.BeatsPerBar > 4 ? 3 : 1) < 0.001;
        return isBeat ? 1 : OffBeatAccent;
    }
}
