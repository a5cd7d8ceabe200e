namespace Korvo.ContentBuilder.Sounds;

/// <summary>What one instrument plays.</summary>
sealed class SoundLayer
{
    /// <summary>The notes, each at its distance from C in half tones.</summary>
    const string Scale = "C D EF G A B";

    const double Accent = 1.5;
    const double Ghost = 0.45;

    readonly SoundOptions _options;

    public SoundLayer(string name, SoundOptions options)
    {
        Name = name;
        Instrument = Instruments.Find(name);
        _options = options;
        Step = options.Number("step", 1);
        Volume = options.Number("volume", 1);
        Side = options.Number("right") - options.Number("left");
        Short = options.Number("short", 1);
        Only = options.Text("for");
        From = options.Text("from") is { } from ? FrequencyOf(from) : 0;
        Root = options.Text("root") is { } root ? FrequencyOf(root) : 0;
        _options.ThrowIfUnread();
    }

    /// <summary>Of its instrument.</summary>
    public string Name { get; }
    public Instrument Instrument { get; }

    /// <summary>In beats.</summary>
    public double Step { get; }
    public float Volume { get; }

    /// <summary>-1 is left, 1 is right.</summary>
    public float Side { get; }

    /// <summary>How much of its time a note is held.</summary>
    public double Short { get; }

    /// <summary>The one version of the sound that it belongs to; null for all.</summary>
    public string Only { get; }

    /// <summary>Tones of chords are counted from the first one above this.</summary>
    public double From { get; }

    /// <summary>Tones of chords are counted from the lowest one of the chord, above this.</summary>
    public double Root { get; }

    public List<SoundNote> Notes { get; } = [];
    public int Steps { get; private set; }

    public static IEnumerable<string> Words(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Where(word => word != "|");

    /// <summary>
    /// Each word is a step: notes begin with it, "-" lets them sound on, "." is silence. "," takes breath before the
    /// next one, and "|" stands where a bar ends. Recordings choose in turn between notes with "/" between them.
    /// </summary>
    public void Read(string text, double bar)
    {
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            switch (word)
            {
                case "|":
                    if (bar > 0 && Math.Abs(Math.IEEERemainder(Steps * Step, bar)) > 0.001)
                        throw new FormatException(
                            $"bar {1 + (int)(Steps * Step / bar)} does not end where \"|\" stands"
                        );
                    break;
                case ",":
                    foreach (var note in Notes.Where(note => note.End == Steps))
                        note.Breathes = true;
                    break;
                case "-":
                    foreach (var note in Notes.Where(note => note.End == Steps))
                        note.Length++;
                    Steps++;
                    break;
                case ".":
                    Steps++;
                    break;
                default:
                    string[] choices = word.Split('/');
                    for (int i = 0; i < choices.Length; i++)
                        if (choices[i] != ".")
                            ReadNotes(choices[i], new(i, choices.Length));
                    Steps++;
                    break;
            }
    }

    void ReadNotes(string word, Choice choice)
    {
        double force = word[^1] switch
        {
            '!' => Accent,
            '?' => Ghost,
            _ => 1,
        };
        if (force != 1)
            word = word[..^1];
        double grace = 0;
        if (word.Split('>') is [var before, var main])
        {
            grace = FrequencyOf(before);
            word = main;
        }
        foreach (string pitch in word.Split('+'))
            Notes.Add(
                int.TryParse(pitch, out int tone)
                    ? new(Steps, 0, tone, grace, force, choice)
                    : new(Steps, FrequencyOf(pitch), 0, grace, force, choice)
            );
    }

    /// <summary>In hertz; "A4" is 440.</summary>
    static double FrequencyOf(string pitch)
    {
        if (pitch.Length is < 2 or > 3 || !char.IsAsciiDigit(pitch[^1]))
            throw Wrong();
        int tone = ToneOf(pitch[..^1]) ?? throw Wrong();
        return 440 * Math.Pow(2, (tone - 9) / 12.0 + pitch[^1] - '4');

        FormatException Wrong() => new($"\"{pitch}\" is no note; write for instance C4, F#5 or Bb3");
    }

    /// <summary>In half tones above C; null if it is no tone.</summary>
    public static int? ToneOf(string name)
    {
        int tone = name is "" or " " ? -1 : Scale.IndexOf(name[0]);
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

/// <param name="Frequency">0 if it is a tone of the chord.</param>
/// <param name="Tone">Counted from 1.</param>
/// <param name="Grace">Played very shortly before it; 0 for none.</param>
sealed record SoundNote(int Start, double Frequency, int Tone, double Grace, double Force, Choice Choice)
{
    /// <summary>In steps.</summary>
    public int Length { get; set; } = 1;
    public int End => Start + Length;
    public bool Breathes { get; set; }
}

/// <summary>One of several things, of which each recording of a sound has another.</summary>
readonly record struct Choice(int Index, int Count)
{
    public bool IsFor(int take) => take % Count == Index;
}
