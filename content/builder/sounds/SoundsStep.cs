namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>Plays the recipes of content/sounds and records them: each file becomes the bank of its name.</summary>
public sealed class SoundsStep : IContentStep
{
    /// <summary>Nobody begins each note exactly in time.</summary>
    const double LooseSeconds = 0.007;

    /// <summary>Nobody plays each note equally loud.</summary>
    const double LooseVolume = 0.15;

    public IReadOnlyList<string> Sources { get; } = ["sounds/*.sound"];
    public bool OneByOne => true;

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        foreach (var source in sources)
            output.Add(Path.ChangeExtension(source.Path, SoundBank.Extension), Record(source));
    }

    public static byte[] Record(SourceFile source)
    {
        var recordings = new MemoryStream();
        var events = new List<SoundEvent>();
        foreach (var recipe in SoundRecipe.Read(source))
            try
            {
                events.Add(Record(recipe, recordings));
            }
            catch (FormatException e)
            {
                throw new ContentException($"content/{source.Path}: \"{recipe.Name}\": {e.Message}");
            }
        return SoundBank.Write(events, recordings.ToArray());
    }

    static SoundEvent Record(SoundRecipe recipe, Stream recordings)
    {
        var options = recipe.Options;
        float tempo = options.Number("tempo");
        float echo = options.Number("echo");
        string[] labels = [.. recipe.Layers.Select(x => x.Options.Text("for")).Where(x => x != null).Distinct()];
        string[] swells = options.Text("swells")?.Split(' ');
        var result = new SoundEvent
        {
            Name = recipe.Name,
            Loops = recipe.Loops,
            Volume = options.Number("volume", 1),
            Fade = options.Number("fade"),
            Groups = options.Text("groups")?.Split(" + ") ?? [],
            Near = options.Number("near"),
            Far = options.Number("far"),
            Swells = swells?[0],
            FullAt = swells is [_, var full] ? SoundOptions.Number(full) : 1,
            Mix = recipe.Kind == "mix" ? recipe.Mix : null,
            Takes = recipe.Kind == "mix" ? [] : [.. labels.DefaultIfEmpty().Select(Take)],
        };
        options.ThrowIfUnread();
        return result;

        SoundTake Take(string label)
        {
            var layers = recipe.Layers.Where(x => x.Options.Text("for") is not { } only || only == label);
            return Write(label, Play([.. layers], recipe.Loops, tempo, echo), recipe.Loops, recordings);
        }
    }

    static (short[], short[]) Play(SoundLayer[] layers, bool loops, float tempo, float echo)
    {
        if (layers.Length == 0)
            throw new FormatException("there are no instruments");
        double beat = tempo == 0 ? 1 : 60 / tempo;
        double[] steps = [.. layers.Select(x => x.Options.Number("step", 1) * beat)];
        double[] lengths = [.. layers.Zip(steps, (layer, step) => layer.Steps * step)];
        double length = lengths.Max();
        var track = new SoundTrack(Math.Max(1, (int)Math.Round(length * Mixer.Rate)), loops);
        for (int i = 0; i < layers.Length; i++)
        {
            var layer = layers[i];
            var random = new Random(i);
            float volume = layer.Options.Number("volume", 1);
            float side = layer.Options.Number("right") - layer.Options.Number("left");
            layer.Options.ThrowIfUnread();
            // In a loop, what is shorter than the whole is played again and again.
            double rounds = loops ? length / lengths[i] : 1;
            if (Math.Abs(rounds - Math.Round(rounds)) > 0.001)
                throw new FormatException(
                    $"instrument {i + 1} does not end together with the others: {lengths[i] / beat:0.##} and {length / beat:0.##} beats"
                );
            for (int round = 0; round < Math.Round(rounds); round++)
                foreach (var note in layer.Notes)
                {
                    double start = round * lengths[i] + note.Start * steps[i];
                    float loudness = volume;
                    if (tempo > 0)
                    {
                        start = Math.Max(0, start + (random.NextDouble() * 2 - 1) * LooseSeconds);
                        loudness *= (float)(1 - random.NextDouble() * LooseVolume);
                    }
                    track.Add(
                        layer.Instrument.Play(note.Frequency, note.Length * steps[i], random),
                        (int)(start * Mixer.Rate),
                        loudness,
                        side
                    );
                }
        }
        track.Echo(echo);
        return track.Finish();
    }

    static SoundTake Write(string label, (short[] Left, short[] Right) sound, bool loops, Stream recordings)
    {
        SoundCode left = default;
        SoundCode right = default;
        int start = (int)recordings.Position;
        int length = sound.Left.Length;
        var codes = new byte[length];
        // A loop begins in the state in which it ends, so that nothing is heard where it starts again.
        if (loops)
            Pack();
        var take = new SoundTake(label, start, length, left.State, right.State);
        Pack();
        recordings.Write(codes);
        return take;

        void Pack()
        {
            for (int i = 0; i < length; i++)
                codes[i] = (byte)(left.Pack(sound.Left[i]) | right.Pack(sound.Right[i]) << 4);
        }
    }
}
