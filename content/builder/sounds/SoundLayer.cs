namespace Korvo.ContentBuilder.Sounds;

/// <summary>The notes that one instrument plays in a part of a sound.</summary>
sealed class SoundLayer
{
    /// <summary>The names of the notes. The position of each is its distance from C in semitones.</summary>
    const string Scale = "C D EF G A B";
    const int SemitoneOfA = 9;

    const double AccentVolume = 1.5;
    const double GhostNoteVolume = 0.45;

    readonly SoundOptions _options;

    public SoundLayer(string name, SoundOptions options)
    {
        Name = name;
        Instrument = Instruments.Get(name);
        _options = options;
        StepLength = options.GetNumber("step", 1);
        Volume = options.GetNumber("volume", 1);
        Pan = options.GetNumber("right") - options.GetNumber("left");
        HeldFraction = options.GetNumber("short", 1); // "short 0.5" holds notes for half their length
        Label = options.GetText("for");
        MinFrequency = options.GetText("from") is { } from ? ParsePitch(from) : 0;
        MinBassFrequency = options.GetText("root") is { } root ? ParsePitch(root) : 0;
        _options.ThrowIfUnused();
    }

    /// <summary>The name of the instrument.</summary>
    public string Name { get; }
    public Instrument Instrument { get; }

    /// <summary>In beats.</summary>
    public double StepLength { get; }
    public float Volume { get; }

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; }

    /// <summary>For which fraction of its length a note is held.</summary>
    public double HeldFraction { get; }

    /// <summary>The label of the only version of the sound that has this layer; null for all versions.</summary>
    public string Label { get; }

    /// <summary>The tones of chords are counted from the first one above this frequency.</summary>
    public double MinFrequency { get; }

    /// <summary>If not 0, the tones of chords are counted from the first bass tone above this frequency.</summary>
    public double MinBassFrequency { get; }

    public List<SoundNote> Notes { get; } = [];
    public int StepCount { get; private set; }

    public static IEnumerable<string> SplitWords(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Where(word => word != "|");

    /// <summary>
    /// Reads notes. Each word is a step: a note begins with it, "-" continues the last notes, and "." is silence. ","
    /// is a breath before the next step, and "|" marks the end of a bar. If a word has several notes separated by "/",
    /// the takes of the sound alternate between them.
    /// </summary>
    public void ReadSteps(string text, double beatsPerBar)
    {
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            switch (word)
            {
                case "|":
                    if (beatsPerBar > 0 && Math.Abs(Math.IEEERemainder(StepCount * StepLength, beatsPerBar)) > 0.001)
                        throw new FormatException(
                            $"the length of bar {1 + (int)(StepCount * StepLength / beatsPerBar)} is wrong"
                        );
                    break;
                case ",":
                    foreach (var note in Notes.Where(note => note.End == StepCount))
                        note.EndsWithBreath = true;
                    break;
                case "-":
                    foreach (var note in Notes.Where(note => note.End == StepCount))
                        note.Length++;
                    StepCount++;
                    break;
                case ".":
                    StepCount++;
                    break;
                default:
                    string[] choices = word.Split('/');
                    for (int i = 0; i < choices.Length; i++)
                        if (choices[i] != ".")
                            AddNotes(choices[i], new Choice(i, choices.Length));
                    StepCount++;
                    break;
            }
    }

    void AddNotes(string word, Choice choice)
    {
        double force = word[^1] switch
        {
            '!' => AccentVolume,
            '?' => GhostNoteVolume,
            _ => 1,
        };
        if (force != 1)
            word = word[..^1];
        double grace = 0;
        if (word.Split('>') is [var before, var main])
        {
            grace = ParsePitch(before);
            word = main;
        }
        foreach (string pitch in word.Split('+'))
            Notes.Add(
                int.TryParse(pitch, out int tone)
                    ? new(StepCount, Frequency: 0, ChordTone: tone, grace, force, choice)
                    : new(StepCount, ParsePitch(pitch), ChordTone: 0, grace, force, choice)
            );
    }

    /// <summary>Returns the frequency of a note in hertz, which is 440 for "A4".</summary>
    static double ParsePitch(string pitch)
    {
        if (pitch.Length is < 2 or > 3 || !char.IsAsciiDigit(pitch[^1]))
            throw CreateException();
        int tone = FindSemitone(pitch[..^1]) ?? throw CreateException();
        double octavesAboveA4 = (tone - SemitoneOfA) / 12.0 + pitch[^1] - '4';
        return 440 * Math.Pow(2, octavesAboveA4);

        FormatException CreateException() => new($"\"{pitch}\" is not a note; examples: C4, F#5, Bb3");
    }

    /// <summary>Returns the distance from C in semitones; null if there is no such note.</summary>
    /// <param name="name">A letter, with or without "#" or "b". Never empty.</param>
    public static int? FindSemitone(string name)
    {
        int tone = Scale.IndexOf(name[0]);
        int? sharp = name[1..] switch
        {
            "" => 0,
            "#" => 1,
            "b" => -1,
            _ => null,
        };
        return tone < 0 ? null : tone + sharp;
    }
}

/// <param name="Frequency">In hertz; 0 if the note is a tone of the chord.</param>
/// <param name="ChordTone">The number of the chord's tone, from 1; 0 if the note has a frequency.</param>
/// <param name="GraceFrequency">The frequency of a very short note before this one; 0 for none.</param>
sealed record SoundNote(int Start, double Frequency, int ChordTone, double GraceFrequency, double Volume, Choice Choice)
{
    /// <summary>In steps.</summary>
    public int Length { get; set; } = 1;
    public int End => Start + Length;
    public bool EndsWithBreath { get; set; }
}

/// <summary>One of several alternatives. The takes of a sound alternate between them.</summary>
readonly record struct Choice(int Index, int Count)
{
    public bool IsInTake(int take) => take % Count == Index;
}
