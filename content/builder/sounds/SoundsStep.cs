namespace Korvo.ContentBuilder.Sounds;

using System.Reflection;
using Korvo.Engine;

/// <summary>Renders the sound recipes in content/sounds. Each file becomes a sound bank of the same name.</summary>
public sealed class SoundsStep : IContentStep
{
    /// <summary>The loudness of the town's music in decibels. The loudness of recipes is relative to it.</summary>
    public const double ReferenceLoudness = -23;

    /// <summary>The default number of takes of a sound, so that it is not always the same.</summary>
    const int DefaultTakes = 3;

    public IReadOnlyList<string> Sources { get; } = ["sounds/*.sound"];
    public bool IsPerFile => true;

    /// <summary>A hash of the code for sounds, which the project file calculates.</summary>
    public string CodeVersion { get; } =
        typeof(SoundsStep)
            .Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
            .First(mark => mark.Key == "CodeOfSounds")
            .Value;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var source in sources)
            output.AddFile(Path.ChangeExtension(source.Path, SoundBank.Extension), BuildBank(source));
    }

    public static byte[] BuildBank(SourceFile source)
    {
        var recordings = new MemoryStream();
        var events = new List<SoundEvent>();
        foreach (var recipe in SoundRecipe.ReadFile(source))
            try
            {
                events.Add(RecordSound(recipe, recordings));
            }
            catch (FormatException e)
            {
                throw new ContentException($"content/{source.Path}: \"{recipe.Name}\": {e.Message}");
            }
        return SoundBank.Serialize(events, recordings.ToArray());
    }

    static SoundEvent RecordSound(SoundRecipe recipe, Stream recordings)
    {
        var options = recipe.Options;
        double loudness = ReferenceLoudness + options.GetNumber("loudness");
        int takes = (int)options.GetNumber("takes", recipe.Loops ? 1 : DefaultTakes);
        float far = options.GetNumber("far");
        string[] labels =
        [
            .. recipe.Parts.SelectMany(part => part.Layers).Select(x => x.Label).Where(x => x != null).Distinct(),
        ];
        string[] swells = options.GetText("swells")?.Split(' ');
        bool isMix = recipe.Kind == "mix";
        var result = new SoundEvent
        {
            Name = recipe.Name,
            Loops = recipe.Loops,
            ResumesAtLastPosition = options.GetText("returns") == "yes",
            StartDelay = options.GetNumber("waits"),
            MinStartInterval = options.GetNumber("apart"),
            FadeSeconds = options.GetNumber("fade"),
            Groups = options.GetText("groups")?.Split(" + ") ?? [],
            MinDistance = options.GetNumber("near"),
            MaxDistance = far,
            VolumeParameter = swells?[0],
            FullVolumeValue = swells is [_, var full] ? SoundOptions.ParseNumber(full) : 1,
            GroupVolumeFactors = isMix ? recipe.Mix : null,
            Takes = isMix
                ? []
                :
                [
                    .. from label in labels.DefaultIfEmpty()
                    from take in Enumerable.Range(0, takes)
                    select RecordTake(label, take),
                ],
        };
        _ = options.GetNumber("echo"); // ignored by a mix
        options.ThrowIfUnused();
        return result;

        SoundTake RecordTake(string label, int take)
        {
            var (left, right, measured) = Render(recipe, label, take);
            double volume = Math.Pow(10, (loudness - measured) / 20);
            if (volume > 1)
                throw new FormatException($"it cannot be this loud; the maximum is {measured - ReferenceLoudness:0.0}");
            // A sound with a position in the world gets its stereo effect from there.
            bool isStereo = far == 0;
            return SoundEncoder.WriteTake(label, (float)volume, left, right, isStereo, recipe.Loops, recordings);
        }
    }

    /// <param name="label">The version of the sound; null if there is only one.</param>
    /// <param name="take">The number of the take of this version.</param>
    internal static (float[] Left, float[] Right, double Loudness) Render(SoundRecipe recipe, string label, int take)
    {
        if (recipe.Parts.All(part => part.Layers.Count == 0))
            throw new FormatException("there are no instruments");
        double offPitch = recipe.Options.GetNumber("off-pitch");
        double length = recipe.Parts.Sum(part => part.Seconds);
        var track = new SoundTrack(Math.Max(1, (int)Math.Round(length * Mixer.SampleRate)), recipe.Loops);
        double start = 0;
        foreach (var part in recipe.Parts)
        {
            // In music and loops, an instrument with few notes repeats them until the part ends.
            bool repeatsNotes = recipe.Loops || part.Tempo > 0;
            var renderer = new LayerRenderer(part, take, repeatsNotes, offPitch);
            for (int i = 0; i < part.Layers.Count; i++)
                if (part.Layers[i].Label == null || part.Layers[i].Label == label)
                    track.MixIn(
                        renderer.Render(part.Layers[i], i),
                        (int)(start * Mixer.SampleRate),
                        part.Layers[i].Pan
                    );
            start += part.Seconds;
        }
        track.AddReverb(recipe.Options.GetNumber("echo"));
        return track.Finish();
    }
}
