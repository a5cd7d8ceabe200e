namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>A sound as it is described in content/sounds. The README there explains the format.</summary>
sealed record SoundRecipe(string Kind, string Name, SoundOptions Options)
{
    public bool Loops => Kind == "loop";

    /// <summary>The parts of the sound, which are played one after the other.</summary>
    public List<SoundPart> Parts { get; } = [];

    /// <summary>For a mix, the volume of each group by its name.</summary>
    public Dictionary<string, float> Mix { get; } = [];

    /// <exception cref="ContentException">The text contains an error. The message names the file and line.</exception>
    public static List<SoundRecipe> ReadFile(SourceFile file)
    {
        var recipes = new List<SoundRecipe>();
        SoundOptions commonOptions = null; // from the last line that starts with "all"
        int number = 0;
        foreach (string line in file.ReadText().Split('\n').Select(RemoveComment))
        {
            number++;
            try
            {
                if (line == "")
                    continue;
                if (!char.IsWhiteSpace(line[0]))
                    ReadHeading(line, recipes, ref commonOptions);
                else if (recipes.Count == 0)
                    throw new FormatException("this line does not belong to a sound");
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

    /// <summary>Removes a comment. It needs a blank before its #, because "F#" is a chord.</summary>
    static string RemoveComment(string line) => line.TrimStart().StartsWith('#') ? "" : line.Split(" # ")[0].TrimEnd();

    static void ReadHeading(string line, List<SoundRecipe> recipes, ref SoundOptions commonOptions)
    {
        string[] parts = line.Split(',', StringSplitOptions.TrimEntries);
        string[] words = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["all"])
            commonOptions = new(parts[1..]);
        else if (words is ["sound" or "loop" or "mix", var name])
            recipes.Add(new(words[0], name, new(parts[1..], commonOptions)));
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
                throw new FormatException("write a group and its volume");
            Mix[line[..space].Trim()] = SoundOptions.ParseNumber(line[space..]);
            return;
        }
        if (line.StartsWith("part ", StringComparison.Ordinal))
        {
            string[] words = line.Split(',', StringSplitOptions.TrimEntries);
            Parts.Add(new(words[0]["part ".Length..], new(words[1..])));
            return;
        }
        if (Parts.Count == 0)
            Parts.Add(new(Name, new([])));
        Parts[^1].ReadLine(line);
    }
}
