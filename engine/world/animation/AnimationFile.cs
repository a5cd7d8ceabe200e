/*
 * Turns a text into clips and animator controllers in one pass from top to bottom. Read cuts the
 * text into blocks, each a heading with the lines below it, and ReadBlock hands a block to the
 * reader for its kind. The readers store their results by name in three dictionaries and look
 * names up there, so a pose, clip or animator has to be written above the block that uses it.
 * Readers report mistakes as plain exceptions; BlockBody.ForEach adds the line where it happened,
 * and Read adds the file name.
 */
namespace Korvo.Engine;

using System.Globalization;
using System.Numerics;

/// <summary>
/// Clips and animator controllers, read from text:
/// <code>
/// pose stand
///   Hips at 0 0.1 0, Chest 5 0 0    moved in metres; turned by degrees about x, y, z
/// clip idle 2.2 loop
///   0 stand
///   1.1 ! Blink 0.5                 calls a method
///   glow.alpha 0 0, 0.4 1 out-quad  a track: one value by time; see docs/drawing.md
/// animator hero
///   float WalkSpeed 1
///   state Idle idle on Idle speed WalkSpeed offset IdleOffset from Walk then Idle blend 0.2
///     with SomeBehaviour field=value
/// animator heroine : hero           the same states,
///   use idle idle_woman             with other clips in place of some
/// </code>
/// </summary>
public sealed class AnimationFile
{
    public const string Extension = ".anim";

    /// <summary>
    /// By pose name, then by node name. Needed only while reading, since ReadClip copies the poses
    /// into its clips.
    /// </summary>
    readonly Dictionary<string, Dictionary<string, NodePose>> _poses = [];
    readonly Dictionary<string, AnimationClip> _clips = [];
    readonly Dictionary<string, AnimatorController> _animators = [];

    public IReadOnlyDictionary<string, AnimationClip> Clips => _clips;
    public IReadOnlyDictionary<string, AnimatorController> Animators => _animators;

    /// <exception cref="InvalidDataException">A mistake in the text; the message names file and line.</exception>
    public static AnimationFile Read(string text, string name)
    {
        var file = new AnimationFile();
        string[] lines = text.Split('\n');
        int at = 0;
        try
        {
            while (at < lines.Length)
            {
                // Reached only before the first heading, because empty lines and comments after a
                // heading are taken into its block.
                if (IsEmpty(lines[at]))
                {
                    at++;
                    continue;
                }
                int end = at + 1;
                // A block ends at the first line that is neither empty, a comment nor indented, so
                // a comment at the left margin does not cut it short. IsEmpty has to be tested
                // first: a line of length 0 has no first character.
                while (end < lines.Length && (IsEmpty(lines[end]) || char.IsWhiteSpace(lines[end][0])))
                    end++;
                file.ReadBlock(SplitWords(lines[at]), new BlockBody(lines, at + 1, end));
                at = end;
            }
            return file;
        }
        catch (Exception e) when (e is InvalidDataException or FormatException or KeyNotFoundException)
        {
            // Mistakes outside a body line, such as a clip without a length, carry no line, so the
            // heading is named: "at" moves on only after its block was read. Both indices count
            // from 0, hence the + 1 in the message.
            int line = e is LineException inBody ? inBody.Line : at;
            throw new InvalidDataException($"{name}, line {line + 1}: {e.Message}", e);
        }
    }

    /// <summary>
    /// Carries the index of a body line up to Read. As a FormatException, it passes the filter of
    /// the catch there.
    /// </summary>
    sealed class LineException(int line, Exception inner) : FormatException(inner.Message, inner)
    {
        public int Line => line;
    }

    /// <summary>The indented lines below a heading.</summary>
    readonly record struct BlockBody(string[] Lines, int From, int To)
    {
        /// <summary>
        /// Calls read for the lines From up to, but not including, To. These are indices into the
        /// lines of the whole text, so i can be reported as it is. Empty lines and comments are
        /// skipped, so read gets at least one word.
        /// </summary>
        public void ForEach(Action<string> read)
        {
            for (int i = From; i < To; i++)
            {
                if (IsEmpty(Lines[i]))
                    continue;
                try
                {
                    read(Lines[i]);
                }
                catch (Exception e)
                    when (e
                            is InvalidDataException
                                or FormatException
                                or IndexOutOfRangeException
                                or KeyNotFoundException
                    )
                {
                    // The words of a line are read by their index, so one of them is missing.
                    bool isTooShort = e is IndexOutOfRangeException;
                    throw new LineException(i, isTooShort ? new FormatException("a value is missing") : e);
                }
            }
        }
    }

    /// <summary>
    /// A # starts a comment only as the first visible character of a line; further on, it is part
    /// of a word.
    /// </summary>
    static bool IsEmpty(string line) => line.AsSpan().TrimStart() is [] or ['#', ..];

    /// <summary>
    /// The \r counts as a separator because Read splits at \n only. Otherwise the last word of a
    /// line with a Windows line ending would keep it, and a comparison such as the one with "loop"
    /// would fail.
    /// </summary>
    static string[] SplitWords(string line) =>
        IsEmpty(line) ? [] : line.Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// The invariant culture makes 0.5 mean the same on a machine whose language writes a decimal
    /// comma.
    /// </summary>
    static float ParseNumber(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    void ReadBlock(string[] head, BlockBody body)
    {
        if (head is not [var kind, var title, ..])
            throw new InvalidDataException("a name is missing");
        // The pattern with the colon has to come before the plain animator, which would match that
        // heading too. It takes exactly four words, so the colon stands between spaces.
        if (kind == "pose")
            ReadPose(title, body);
        else if (kind == "clip")
            ReadClip(title, head, body);
        else if (head is ["animator", _, ":", var original])
            ReadOverride(title, original, body);
        else if (kind == "animator")
            ReadAnimator(title, body);
        else
            throw new InvalidDataException($"\"{kind}\" should be pose, clip or animator");
    }

    void ReadPose(string name, BlockBody body)
    {
        var nodes = new Dictionary<string, NodePose>();
        body.ForEach(line =>
        {
            var parts = line.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            foreach (string part in parts)
            {
                string[] words = SplitWords(part);
                // The second word tells the two forms apart: "Hips at 0 0.1 0" has five words and
                // is a move, "Chest 5 0 0" has four and is a turn.
                bool isMove = words.Length > 1 && words[1] == "at";
                if (words.Length != (isMove ? 5 : 4))
                    throw new FormatException($"\"{part}\" needs three numbers");
                var numbers = new Vector3(ParseNumber(words[^3]), ParseNumber(words[^2]), ParseNumber(words[^1]));
                // Continues from what the pose already has for this node, so "Hips at 0 0.1 0,
                // Hips 5 0 0" gives Hips both an offset and a rotation. Of two moves or two turns
                // of one node, the last counts.
                var pose = nodes.GetValueOrDefault(words[0], NodePose.Rest);
                nodes[words[0]] = isMove
                    ? pose with
                    {
                        Offset = numbers,
                    }
                    : pose with
                    {
                        Rotation = Angles.FromEuler(numbers),
                    };
            }
        });
        _poses[name] = nodes;
    }

    void ReadClip(string name, string[] head, BlockBody body)
    {
        var keys = new List<(float Time, string Pose)>();
        var events = new List<ClipEvent>();
        var tracks = new List<Track>();
        body.ForEach(line =>
        {
            string[] words = SplitWords(line);
            // A line that starts with a number is a pose or an event at that time. Any other line
            // goes to the track parser as a whole, with its commas.
            if (!float.TryParse(words[0], CultureInfo.InvariantCulture, out float time))
                tracks.Add(Track.Parse(line));
            else if (words[1] == "!")
                events.Add(new(time, words[2], words.Length > 3 ? words[3] : ""));
            else if (_poses.ContainsKey(words[1]))
                keys.Add((time, words[1]));
            else
                throw new FormatException($"there is no pose \"{words[1]}\" above");
        });

        // Checked after the body, so a mistake in a body line is reported first.
        if (head.Length < 3)
            throw new FormatException($"clip {name} has no length");
        if (keys.Count + tracks.Count == 0)
            throw new FormatException($"clip {name} has neither poses nor tracks");

        // The nodes of all poses in the clip, each once, because a clip stores a pose for every
        // node at every time. A node that one of the poses leaves out is at rest there: if only
        // the first of two poses names Chest, Chest moves back to rest by the second.
        string[] nodes = [.. keys.SelectMany(k => _poses[k.Pose].Keys).Distinct()];
        NodePose[] Pose(string pose) => Array.ConvertAll(nodes, n => _poses[pose].GetValueOrDefault(n, NodePose.Rest));
        // Events are sorted here, and those with equal times keep their order in the text. Poses
        // are not sorted: AnimationClip.Sample stops at the first time after the one it looks for,
        // so their lines have to be in ascending order of time. A clip with only tracks gets empty
        // arrays, for which Sample returns at once.
        _clips[name] = new(
            name,
            ParseNumber(head[2]),
            head.Contains("loop"),
            nodes,
            [.. keys.Select(k => k.Time)],
            [.. keys.Select(k => Pose(k.Pose))],
            [.. events.OrderBy(e => e.Time)]
        )
        {
            Tracks = [.. tracks],
        };
    }

    void ReadAnimator(string name, BlockBody body)
    {
        var floats = new Dictionary<string, float>();
        var states = new List<AnimatorState>();
        body.ForEach(line =>
        {
            string[] words = SplitWords(line);
            switch (words[0])
            {
                case "float":
                    floats[words[1]] = ParseNumber(words[2]);
                    break;
                case "state":
                    states.Add(ReadState(words));
                    break;
                case "with":
                    // Belongs to the state read last. The state is replaced by a copy with one
                    // more behaviour, so several such lines add up in their order.
                    states[^1] = states[^1] with { Behaviours = [.. states[^1].Behaviours, ReadBehaviour(words)] };
                    break;
                default:
                    throw new FormatException($"\"{words[0]}\" should be float, state or with");
            }
        });

        if (states.Count == 0)
            throw new FormatException($"animator {name} has no states");
        // Waits until all states are read, because a state may name one further down. The Animator
        // enters the state after "then" without checking that it was found, so an unknown name has
        // to be stopped here.
        foreach (var state in states)
            if (state.Then != "" && !states.Exists(s => s.Name == state.Then))
                throw new FormatException($"animator {name} has no state \"{state.Then}\"");
        _animators[name] = new(name, [.. states], floats);
    }

    void ReadOverride(string name, string originalName, BlockBody body)
    {
        if (!_animators.TryGetValue(originalName, out var original))
            throw new FormatException($"there is no animator \"{originalName}\" above");

        var uses = new Dictionary<AnimationClip, AnimationClip>();
        body.ForEach(line =>
        {
            if (SplitWords(line) is not ["use", var old, var other])
                throw new FormatException("write \"use OLD_CLIP NEW_CLIP\"");
            // Without this check, a misspelt clip would be a line without effect instead of an
            // error.
            if (!original.States.Any(s => s.Clip.Name == old))
                throw new FormatException($"animator {originalName} has no clip \"{old}\"");
            uses[GetClip(old)] = GetClip(other);
        });

        // Only the clips are exchanged, in each state that uses the old one. Names, triggers and
        // the other options stay, so the states still find each other. An original can itself be
        // an override, as both kinds are stored in the same dictionary.
        _animators[name] = new(
            name,
            [.. original.States.Select(s => s with { Clip = uses.GetValueOrDefault(s.Clip, s.Clip) })],
            original.Floats
        );
    }

    AnimationClip GetClip(string name) =>
        _clips.GetValueOrDefault(name) ?? throw new FormatException($"there is no clip \"{name}\" above");

    AnimatorState ReadState(string[] words)
    {
        var state = new AnimatorState(words[1], GetClip(words[2]));
        // After the name and the clip come pairs of option and value: in "state Idle idle on Idle
        // blend 0.2", i is 3 for "on" and 5 for "blend". An option without its value reads past
        // the end of the array, which BlockBody.ForEach reports as a missing value. If an option
        // is repeated, the last one counts.
        for (int i = 3; i < words.Length; i += 2)
            state = words[i] switch
            {
                "on" => state with { Trigger = words[i + 1] },
                "from" => state with { From = words[i + 1] },
                "speed" => state with { SpeedParameter = words[i + 1] },
                "offset" => state with { OffsetParameter = words[i + 1] },
                "then" => state with { Then = words[i + 1] },
                "blend" => state with { Blend = ParseNumber(words[i + 1]) },
                _ => throw new FormatException($"\"{words[i]}\" is not an option of a state"),
            };
        return state;
    }

    /// <summary>
    /// Splits at the first = only, so "text=a=b" sets text to "a=b", and "text=" gives an empty
    /// value. Values stay text here and cannot contain spaces, since the line was already split
    /// into words.
    /// </summary>
    static StateBehaviourSource ReadBehaviour(string[] words) =>
        new(
            words[1],
            words
                .Skip(2)
                .Select(w => w.Split('=', 2))
                .ToDictionary(
                    pair => pair[0],
                    pair => pair.Length > 1 ? pair[1] : throw new FormatException("write \"field=value\"")
                )
        );
}
