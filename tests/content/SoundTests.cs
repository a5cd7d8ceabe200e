/*
 * Checks the built sound banks by listening to them in numbers, and the builder that makes them.
 * Banks decodes the built files once for all tests; DecodeTake turns one take into two channels of
 * floats, which are then measured for level, offset and clicks. Another test gathers the sound
 * names from tables, templates and buttons and compares them with the events in the banks. The
 * last two tests build small banks from text through BuildBank, to check pitches and error
 * messages.
 */
namespace Korvo.Tests.Content;

using System.Numerics;
using Korvo.Audio;
using Korvo.ContentBuilder.Sounds;
using Korvo.Engine;
using Newtonsoft.Json;

/// <summary>
/// The tests share only Banks and do not change it, so their order does not matter.
/// </summary>
public sealed class SoundTests
{
    /// <summary>
    /// The source folder of the content. The templates are read from here, while the sounds
    /// themselves come from the built assets of the same names.
    /// </summary>
    static string Content => ContentBuilder.Program.FindContentFolder();

    /// <summary>
    /// Keyed by file name without folder, so two sound files with the same name in different
    /// folders would make ToDictionary throw. Only the last extension is removed, which leaves
    /// "Master.strings" distinct from "Master".
    /// </summary>
    static readonly Lazy<Dictionary<string, SoundBank>> Banks = new(() =>
        Directory
            .GetFiles(Path.Combine(Content, "sounds"), "*.sound", SearchOption.AllDirectories)
            .ToDictionary(
                path => Path.GetFileNameWithoutExtension(path),
                path => SoundBank.Deserialize(path, BuiltContent.ReadAssetBytes(Path.GetFileNameWithoutExtension(path)))
            )
    );

    static (float[] Left, float[] Right) DecodeTake(SoundBank bank, SoundTake take)
    {
        // The reader keeps its own position, so a new one is needed for each take and the samples
        // must be read in order.
        var reader = new SoundReader(bank, take);
        var left = new float[take.Length];
        var right = new float[take.Length];
        for (int i = 0; i < take.Length; i++)
        {
            // The samples arrive in the range of 16-bit integers. Dividing by short.MaxValue makes
            // 1.0 the full level, which the limits in the tests below rely on.
            reader.ReadSample(out left[i], out right[i]);
            left[i] /= short.MaxValue;
            right[i] /= short.MaxValue;
        }
        return (left, right);
    }

    [Fact]
    public void The_recordings_have_no_clipping_or_clicks()
    {
        // Lists the exact banks, in ordinal order, so a missing bank is noticed and does not
        // simply leave the loop below with less to check.
        Assert.Equal(
            ["Battle_Music", "City_Music", "Forge", "Map_1", "Master", "Master.strings", "UI"],
            Banks.Value.Keys.Order(StringComparer.Ordinal)
        );
        foreach (var bank in Banks.Value.Values)
        foreach (var (e, take) in bank.Events.SelectMany(e => e.Takes.Select(take => (e, take))))
        {
            var (left, right) = DecodeTake(bank, take);
            // Level, offset and clicks are checked per channel, because adding the channels could
            // hide a fault that is in only one of them.
            foreach (float[] channel in (float[][])[left, right])
            {
                Assert.True(channel.Max(Math.Abs) < 0.97, $"{e.Name} is clipped");
                Assert.True(Math.Abs(channel.Average()) < 0.001, $"{e.Name} has a DC offset");
                // A sound that plays once starts from silence and ends in it, so its first and
                // last samples must be near zero. A loop has no such limit, because its end runs
                // into its start.
                if (!e.Loops)
                    Assert.True(Math.Abs(channel[0]) < 0.02 && Math.Abs(channel[^1]) < 0.01, $"{e.Name} clicks");
                else
                {
                    // Where a loop starts again, its curve must not bend more sharply than elsewhere.
                    float[] bends =
                    [
                        .. Enumerable
                            .Range(0, channel.Length)
                            .Select(i =>
                                Math.Abs(
                                    channel[i]
                                        - 2 * channel[(i + 1) % channel.Length]
                                        + channel[(i + 2) % channel.Length]
                                )
                            ),
                    ];
                    // Each bend is the second difference of three samples: 0.1, 0.2, 0.3 lie on a
                    // line and give 0, but 0.1, 0.2, 0.0 give 0.3. The index wraps around, so
                    // exactly the last two bends reach across the restart. They are compared with
                    // the sharpest bend inside the loop, so a harsh sound is allowed more than a
                    // soft one.
                    Assert.True(
                        bends.TakeLast(2).Max() <= bends.SkipLast(2).Max(),
                        $"{e.Name} clicks where the loop restarts"
                    );
                }
            }
            // Both channels are taken together, so a sound placed on one side may be quiet on the
            // other.
            Assert.True(left.Concat(right).Max(Math.Abs) > 0.5, $"{e.Name} is too quiet");
        }
    }

    /// <summary>Notes every sound in the tables that it writes as JSON.</summary>
    sealed class SoundNameCollector : JsonConverter<EventReference>
    {
        /// <summary>
        /// A set, because many rows can name the same sound.
        /// </summary>
        public readonly HashSet<string> Sounds = [];

        public override void WriteJson(JsonWriter writer, EventReference value, JsonSerializer serializer)
        {
            if (!value.IsNull)
                Sounds.Add(value.Path);
            // The writer needs a value after the property name. Which one does not matter, since
            // the JSON is thrown away.
            writer.WriteNull();
        }

        /// <summary>
        /// The base class demands this method, but the collector is only used for writing. It keeps
        /// the value that is already there.
        /// </summary>
        public override EventReference ReadJson(
            JsonReader reader,
            Type type,
            EventReference old,
            bool hasOld,
            JsonSerializer serializer
        ) => old;
    }

    [Fact]
    public void Every_sound_that_the_game_refers_to_exists()
    {
        var inTables = FindSoundsInTables();
        var inTemplates = FindSoundsInTemplates();
        var ofButtons = new ButtonSoundsComponent().GetEvents().Select(sound => sound.Path);

        // Two examples, to prove that sounds are found.
        Assert.Contains("forge", inTables);
        Assert.Contains("arena-music", inTemplates);

        // Names are compared exactly, including upper and lower case.
        var existing = Banks.Value.Values.SelectMany(bank => bank.Events).Select(sound => sound.Name);
        var missing = inTables.Concat(inTemplates).Concat(ofButtons).Except(existing);
        Assert.Equal("", string.Join(" ", missing));
    }

    static HashSet<string> FindSoundsInTables()
    {
        // Serializing is used as a walk through all client tables: Json.NET calls the converter
        // for each EventReference it meets, so a new column with sounds needs no change here.
        var collector = new SoundNameCollector();
        _ = JsonConvert.SerializeObject(BuiltContent.ClientConfigs, collector);
        return collector.Sounds;
    }

    /// <summary>
    /// Reads the templates as plain XML, without their components. An attribute may name several
    /// sounds, separated by spaces; doubled spaces leave empty parts, which are dropped.
    /// </summary>
    static HashSet<string> FindSoundsInTemplates() =>
        Directory
            .GetFiles(Content, "*.xml", SearchOption.AllDirectories)
            .SelectMany(path => System.Xml.Linq.XDocument.Load(path).Descendants())
            .SelectMany(element => element.Attributes())
            .Where(ContainsSounds)
            .SelectMany(attribute => attribute.Value.Split(' '))
            .Where(sound => sound != "" && !sound.StartsWith('{')) // "{sound}" is a parameter of the template.
            .ToHashSet();

    static bool ContainsSounds(System.Xml.Linq.XAttribute attribute)
    {
        string name = attribute.Name.LocalName;
        // Ignores case, so both "sound" and a name such as "clickSound" are found, on any element.
        if (name.EndsWith("sound", StringComparison.OrdinalIgnoreCase))
            return true;

        // In these components, every attribute contains sounds, except for a few options.
        bool isSoundComponent =
            attribute.Parent.Name.LocalName is "SoundWhenShown" or "PlaceSounds" or "BattleMusic" or "StreetSounds";
        // A new option of these components must be added here. Otherwise its value would be taken
        // for a sound and reported as missing.
        bool isOption = name is "name" or "at" or "if" or "besideMusic" or "traffic";
        return isSoundComponent && !isOption;
    }

    /// <summary>
    /// Builds a bank from text as if it were content/sounds/x.sound. This made-up path appears in
    /// the error messages, while the text lies in a temporary file.
    /// </summary>
    static byte[] BuildBank(string text)
    {
        string path = Path.GetTempFileName();
        try
        {
            File.WriteAllText(path, text);
            return SoundsStep.BuildBank(new("sounds/x.sound", path));
        }
        finally
        {
            // Also runs when the build throws, which is what the test of the error messages
            // expects.
            File.Delete(path);
        }
    }

    /// <summary>
    /// Turns each sample by the angle that a tone of this frequency has reached, and adds them up.
    /// Matching tones add up and others cancel out, whatever their phase. The sum grows with length
    /// and volume, so only results for the same sound can be compared.
    /// </summary>
    static double MeasureStrength(int frequency, float[] sound) =>
        sound
            .Select((x, i) => Complex.FromPolarCoordinates(x, Math.Tau * frequency * i / Mixer.SampleRate))
            .Aggregate(Complex.Add)
            .Magnitude;

    [Fact]
    public void An_effect_plays_its_notes_in_turn_and_in_tune()
    {
        // A sound has three takes, so the first of the two notes is used again.
        const int A4 = 440;
        const int E5 = 659;
        // With two notes for three takes, the takes get A4, E5 and A4.
        var bank = SoundBank.Deserialize("x", BuildBank("sound a\n  whistle: A4/E5"));

        int[] pitches = [425, A4, 455, 640, E5, 680]; // A note that is out of tune is nearer to one of the others.
        // For each take, the strongest of the candidate pitches must be the note itself.
        Assert.Equal(
            [A4, E5, A4],
            bank.Events[0]
                .Takes.Select(take => pitches.MaxBy(pitch => MeasureStrength(pitch, DecodeTake(bank, take).Left)))
        );
    }

    /// <summary>
    /// A problem that starts with a digit has a line number and follows the colon directly, as in
    /// "x.sound:2: ...". One that starts with a quotation mark concerns a whole sound and has no
    /// line, so the test adds a space before it.
    /// </summary>
    [Theory]
    [InlineData("sound a\n  lyre: C4", "2: there is no instrument \"lyre\"")]
    [InlineData("sound a\n  harp: C4 H4", "2: \"H4\" is not a note")]
    [InlineData("  harp: C4", "1: this line does not belong to a sound")]
    [InlineData("song a", "1: \"song a\" should be")]
    [InlineData("sound a\n  chords, step 1: C/", "2: \"C/\" is not a chord")]
    [InlineData("sound a, loud 3\n  harp: C4", "\"a\": unknown option \"loud\"")]
    [InlineData(
        "loop a\n  harp: C4 . .\n  harp: C4 .",
        "\"a\": instrument 2 has 2 beats, which does not fit into the 3 beats"
    )]
    public void Errors_in_a_sound_file_are_reported_with_their_line(string text, string problem) =>
        Assert.StartsWith(
            $"content/sounds/x.sound:{(problem[0] == '"' ? " " : "")}{problem}",
            Assert.Throws<ContentException>(() => BuildBank(text)).Message
        );
}
