namespace Korvo.ContentBuilder.Sounds;

/// <summary>A part of a sound: several instruments that play together in one tempo.</summary>
sealed class SoundPart(string name, SoundOptions options)
{
    const string Chords = "chords";
    const string Dynamics = "dynamics";

    /// <summary>The dynamic marks, from the softest to the loudest.</summary>
    static readonly string[] DynamicMarks = ["pp", "p", "mp", "mf", "f", "ff"];

    const double VolumeFactorPerMark = 1.4;
    const int NormalMarkIndex = 3;

    readonly List<(double Beat, Chord Chord)> _chords = [];
    readonly List<(double Beat, double Force)> _dynamics = [];

    /// <summary>Reads the next line if it has no name of its own, as a continuation of the last one.</summary>
    Action<string> _readContinuation;

    public string Name => name;

    /// <summary>Beats per minute; 0 for sounds without a tempo, whose beats are seconds.</summary>
    public double Tempo { get; } = options.GetNumber("tempo");

    /// <summary>The number of beats in a bar, of which the first has an accent; 0 for no bars.</summary>
    public double BeatsPerBar { get; } = options.GetNumber("bar");

    /// <summary>How much the tempo slows down at the end.</summary>
    public double FinalSlowdown { get; } = options.GetNumber("slows");

    public float Volume { get; } = options.GetNumber("volume", 1);

    /// <summary>The instruments. The first one plays the melody.</summary>
    public List<SoundLayer> Layers { get; } = [];

    /// <summary>In beats.</summary>
    public double Length => Layers.Select(x => x.StepCount * x.StepLength).DefaultIfEmpty().Max();

    public double Seconds => ToSeconds(Length);

    /// <exception cref="FormatException">The line contains an error.</exception>
    public void ReadLine(string line)
    {
        options.ThrowIfUnused(); // The constructor has read all options of the part.

        // "flute, step 0.5: B4 - E5" begins a line, which "F#5 G5" would continue.
        if (line.Split(':', 2) is [var head, var text])
        {
            string[] parts = head.Split(',', StringSplitOptions.TrimEntries);
            var lineOptions = new SoundOptions(parts[1..]);
            // Each of these returns a reader for the words after the colon, and for those in the next lines.
            _readContinuation = parts[0] switch
            {
                Chords => CreateWordReader(lineOptions, (beat, word) => _chords.Add((beat, new(word)))),
                Dynamics => CreateWordReader(lineOptions, (beat, word) => _dynamics.Add((beat, ParseDynamics(word)))),
                _ => AddLayer(new(parts[0], lineOptions)),
            };
            _readContinuation(text);
        }
        else if (_readContinuation != null)
            _readContinuation(line);
        else
            throw new FormatException("this line should start with an instrument and a colon");
    }

    /// <returns>A reader for the notes of this instrument.</returns>
    Action<string> AddLayer(SoundLayer layer)
    {
        Layers.Add(layer);
        return text => layer.ReadSteps(text, BeatsPerBar);
    }

    /// <summary>Creates a reader for chords or dynamics. A word lasts one bar unless the line has a step.</summary>
    Action<string> CreateWordReader(SoundOptions lineOptions, Action<double, string> add)
    {
        double step = lineOptions.GetNumber("step", (float)BeatsPerBar);
        lineOptions.ThrowIfUnused();
        double beat = 0;
        return text =>
        {
            foreach (string word in SoundLayer.SplitWords(text))
            {
                if (word != "-")
                    add(beat, word);
                beat += step;
            }
        };
    }

    static double ParseDynamics(string mark)
    {
        int index = Array.IndexOf(DynamicMarks, mark);
        return index >= 0
            ? Math.Pow(VolumeFactorPerMark, index - NormalMarkIndex)
            : throw new FormatException($"\"{mark}\" should be one of {string.Join(", ", DynamicMarks)}");
    }

    public Chord GetChord(double beat) =>
        _chords.LastOrDefault(x => x.Beat <= beat + 0.001).Chord
        ?? throw new FormatException("a number is a note of the current chord, but there are no chords");

    /// <summary>Returns the volume at a beat, which changes evenly between two dynamic marks.</summary>
    public double GetVolume(double beat)
    {
        int next = _dynamics.FindIndex(x => x.Beat > beat);
        if (next == 0 || _dynamics.Count == 0)
            return 1;
        if (next < 0)
            return _dynamics[^1].Force;
        var (from, force) = _dynamics[next - 1];
        double fraction = (beat - from) / (_dynamics[next].Beat - from);
        return force * Math.Pow(_dynamics[next].Force / force, fraction);
    }

    /// <summary>Converts a beat to seconds from the beginning of the part.</summary>
    public double ToSeconds(double beat)
    {
        double secondsPerBeat = Tempo == 0 ? 1 : 60 / Tempo;
        double slowdownLength = 2 * BeatsPerBar;
        if (slowdownLength == 0)
            return secondsPerBeat * beat;

        // The tempo slows down more and more over the last two bars.
        double beatsIntoSlowdown = Math.Max(0, beat - (Length - slowdownLength));
        double delay = FinalSlowdown * beatsIntoSlowdown * beatsIntoSlowdown / slowdownLength;
        return secondsPerBeat * (beat + delay);
    }
}
