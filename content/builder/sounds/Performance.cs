namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// People at their instruments: they feel the first beat of a bar, take breath, shape a phrase, and are never quite
/// exact.
/// </summary>
/// <param name="take">Of an effect that is recorded several times, each differs a little.</param>
/// <param name="repeats">What is shorter than the whole is played again and again.</param>
/// <param name="offPitch">How much higher or lower another take may be; 0 for all that has to be in tune.</param>
sealed class Performance(SoundPart part, int take, bool repeats, double offPitch = 0)
{
    /// <summary>Nobody begins each note exactly in time, and nobody plays each equally loud.</summary>
    const double LooseSeconds = 0.007;
    const double LooseForce = 0.12;

    /// <summary>Nor are two instruments always equally strong beside each other.</summary>
    const double LooseBalance = 0.3;

    /// <summary>Where each take lies between lowest and highest.</summary>
    static readonly double[] Pitches = [0, 1, -1, 0.5];

    const double FirstBeat = 1.28;
    const double HalfBar = 1.08;
    const double OffBeat = 0.84;
    const double PhraseEnd = 0.86;

    /// <summary>Who goes up gets louder: an octave is a fifth more.</summary>
    const double Rising = 0.26;

    const double GraceSeconds = 0.07;
    const double BreathShare = 0.3;
    const double BreathSeconds = 0.16;

    /// <summary>The layer alone, as loud as it should be heard among the others, in one channel.</summary>
    public float[] Play(SoundLayer layer, int index)
    {
        var random = new Random(index + 100 * take);
        Tone[] tones = [.. Tones(layer, random).OrderBy(x => x.Start)];
        double seconds = Math.Max(part.Seconds, tones.Select(x => x.End).DefaultIfEmpty().Max());
        var sound = new float[(int)((seconds + layer.Instrument.Rest) * Mixer.Rate) + 1];
        layer.Instrument.Play(tones, sound, random);
        layer.Instrument.Body?.RingAlong(sound);
        double loudness = Loudness.Of(sound);
        float volume =
            loudness <= Loudness.Silence ? 0 : (float)(layer.Volume * part.Volume * Math.Pow(10, -loudness / 20));
        if (take > 0)
            volume *= (float)(1 + LooseBalance * (random.NextDouble() * 2 - 1));
        for (int i = 0; i < sound.Length; i++)
            sound[i] *= volume;
        return sound;
    }

    IEnumerable<Tone> Tones(SoundLayer layer, Random random)
    {
        double length = layer.Steps * layer.Step;
        double rounds = repeats ? part.Length / length : 1;
        if (Math.Abs(rounds - Math.Round(rounds)) > 0.001)
            throw new FormatException(
                $"instrument {part.Layers.IndexOf(layer) + 1} does not end together with the others: {length:0.##} and {part.Length:0.##} beats"
            );
        double pitch = 1 + offPitch * Pitches[take % Pitches.Length];
        SoundNote[] notes = [.. layer.Notes.Where(note => note.Choice.IsFor(take))];
        var starts = notes.ToLookup(note => note.Start);
        double middle = Math.Exp(
            notes.Select(note => Math.Log(FrequencyOf(layer, note, 0))).DefaultIfEmpty().Average()
        );
        for (int round = 0; round < Math.Round(rounds); round++)
        {
            foreach (var note in notes)
            {
                double beat = round * length + note.Start * layer.Step;
                double end = beat + note.Length * layer.Step;
                double frequency = FrequencyOf(layer, note, beat);
                double start = part.TimeOf(beat);
                double held = (part.TimeOf(end) - start) * layer.Short;
                bool isLast = note.Breathes || !starts.Contains(note.End);
                if (note.Breathes)
                    held -= Math.Min(held * BreathShare, BreathSeconds);
                double force = note.Force * part.ForceAt(beat) * Weight(beat) * (isLast ? PhraseEnd : 1);
                force *= Math.Pow(frequency / middle, Rising);
                if (part.Tempo > 0 || take > 0)
                {
                    force *= 1 + LooseForce * (random.NextDouble() * 2 - 1);
                    // Notes that touch have to go on touching.
                    double late = LooseSeconds * random.NextDouble();
                    start += late;
                }
                if (note.Grace > 0)
                {
                    yield return new(start, GraceSeconds, note.Grace, force * 0.8);
                    start += GraceSeconds;
                    held -= GraceSeconds;
                }
                // A note that is played again has to begin anew, or nobody hears it.
                bool isRepeated =
                    note.Frequency > 0 && notes.Any(x => x.End == note.Start && x.Frequency == note.Frequency);
                // Chords flow into each other; in a tune a beat is always begun anew.
                bool flows = starts[note.Start].Count() > 1 || beat % 1 > 0.01;
                bool isSlurred = note.Grace > 0 || flows && !isRepeated;
                yield return new(start, Math.Max(0.01, held), frequency * pitch, force, isSlurred, layer.Short < 1);
            }
        }
    }

    double FrequencyOf(SoundLayer layer, SoundNote note, double beat) =>
        note.Tone == 0
            ? note.Frequency
            : part.ChordAt(beat).Tone(note.Tone, Math.Max(layer.From, layer.Root), layer.Root > 0);

    /// <summary>How much a beat is felt.</summary>
    double Weight(double beat)
    {
        if (part.Bar == 0)
            return 1;
        double inBar = beat % part.Bar;
        if (inBar < 0.001)
            return FirstBeat;
        if (part.Bar % 2 == 0 && Math.Abs(inBar - part.Bar / 2) < 0.001)
            return HalfBar;
        bool isBeat = inBar % (part.Bar > 4 ? 3 : 1) < 0.001;
        return isBeat ? 1 : OffBeat;
    }
}
