namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>One sound as it is written down in content/sounds; the page there explains how.</summary>
sealed record SoundRecipe(string Kind, string Name, SoundOptions Options)
{
    /// <summary>The notes, each at its distance from C in half tones.</summary>
    const string Scale = "C D EF G A B";

    public bool Loops => Kind == "loop";

    public List<SoundLayer> Layers { get; } = [];

    /// <summary>For a mix: how loud it makes which groups.</summary>
    public Dictionary<string, float> Mix { get; } = [];

    /// <exception cref="ContentException">A mistake in the text; the message names file and line.</exception>
    public static List<SoundRecipe> Read(SourceFile file)
    {
        var recipes = new List<SoundRecipe>();
        SoundOptions common = null;
        int number = 0;
        foreach (string line in file.ReadText().Split('\n').Select(x => x.Split("# ")[0].TrimEnd()))
        {
            number++;
            try
            {
                if (line == "")
                    continue;
                if (!char.IsWhiteSpace(line[0]))
                    ReadHeading(line, recipes, ref common);
                else if (recipes.Count == 0)
                    throw new FormatException("this belongs to no sound");
                else
                    recipes[^1].ReadLine(line.Trim());
            }
            catch (FormatException e)
            {
                throw new ContentException($"content/{file.Path}:{number}: {e.Message}");
            }
        }
        return recipes;
    }

    static void ReadHeading(string line, List<SoundRecipe> recipes, ref SoundOptions common)
    {
        string[] parts = line.Split(',', StringSplitOptions.TrimEntries);
        string[] words = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["all"])
            common = new(parts[1..]);
        else if (words is ["sound" or "loop" or "mix", var name])
            recipes.Add(new(words[0], name, new(parts[1..], common)));
        else
            throw new FormatException(
                $"\"{parts[0]}\" should be \"all\", or \"sound\", \"loop\" or \"mix\" and a name"
            );
    }

    void ReadLine(string line)
    {
        if (Kind == "mix")
        {
            int space = line.LastIndexOf(' ');
            if (space < 0)
                throw new FormatException("a group and how loud it becomes are needed");
            Mix[line[..space].Trim()] = SoundOptions.Number(line[space..]);
        }
        else if (line.Split(':', 2) is [var head, var notes])
        {
            string[] parts = head.Split(',', StringSplitOptions.TrimEntries);
            Layers.Add(new(Instruments.Find(parts[0]), new(parts[1..])));
            ReadNotes(notes);
        }
        else if (Layers.Count > 0)
            ReadNotes(line);
        else
            throw new FormatException("an instrument and a colon have to come first");
    }

    /// <summary>
    /// Each word is a step: notes begin with it, "-" lets them sound on, "." is silence, "|" only helps the eye.
    /// </summary>
    void ReadNotes(string text)
    {
        var layer = Layers[^1];
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Where(x => x != "|"))
        {
            if (word == "-")
                foreach (var note in layer.Notes.Where(x => x.Start + x.Length == layer.Steps))
                    note.Length++;
            else if (word != ".")
                layer.Notes.AddRange(word.Split('+').Select(pitch => new SoundNote(layer.Steps, FrequencyOf(pitch))));
            layer.Steps++;
        }
    }

    /// <summary>In hertz; "A4" is 440.</summary>
    static double FrequencyOf(string pitch)
    {
        if (pitch.Length is < 2 or > 3)
            throw Wrong();
        int tone = Scale.IndexOf(pitch[0]);
        int sharp = pitch[1..^1] switch
        {
            "" => 0,
            "#" => 1,
            "b" => -1,
            _ => throw Wrong(),
        };
        char octave = pitch[^1];
        if (tone < 0 || !char.IsAsciiDigit(octave))
            throw Wrong();
        return 440 * Math.Pow(2, (tone + sharp - 9) / 12.0 + octave - '4');

        FormatException Wrong() => new($"\"{pitch}\" is no note; write for instance C4, F#5 or Bb3");
    }
}

/// <summary>What one instrument plays.</summary>
sealed record SoundLayer(Instrument Instrument, SoundOptions Options)
{
    public List<SoundNote> Notes { get; } = [];
    public int Steps { get; set; }
}

sealed record SoundNote(int Start, double Frequency)
{
    /// <summary>In steps.</summary>
    public int Length { get; set; } = 1;
}
