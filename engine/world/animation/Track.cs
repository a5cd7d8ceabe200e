namespace Korvo.Engine;

using System.Globalization;
using System.Numerics;

/// <summary>
/// The animation of a single value in a clip, such as the size, colour or opacity of an object, or any number or bool
/// of its components.
/// </summary>
/// <param name="Node">The name of the object; "this" for the one that plays the clip.</param>
/// <param name="Keys">In the order of their times.</param>
public sealed record Track(string Node, string Member, Track.Key[] Keys)
{
    /// <param name="Value">As many numbers as the member needs. It ignores the others.</param>
    /// <param name="Ease">The easing from the previous key to this one.</param>
    /// <param name="Multiplier">
    /// The animator's float parameter that multiplies the value; null for none. Without an animator, it counts as 0.
    /// </param>
    public readonly record struct Key(float Time, Vector4 Value, Ease Ease = Ease.InOutSine, string Multiplier = null);

    /// <summary>
    /// The value at a time. It is constant before the first key and after the last one. A bool is not interpolated.
    /// </summary>
    internal Vector4 Evaluate(float time, bool isBool, Animator animator)
    {
        int next = 0;
        while (next < Keys.Length && Keys[next].Time <= time)
            next++;
        if (next == 0 || next == Keys.Length || isBool)
            return GetValue(Keys[Math.Max(next - 1, 0)]);

        var from = Keys[next - 1];
        var to = Keys[next];
        float progress = to.Ease.Evaluate((time - from.Time) / (to.Time - from.Time));
        return Vector4.Lerp(GetValue(from), GetValue(to), progress);

        Vector4 GetValue(in Key key) =>
            key.Multiplier == null ? key.Value : key.Value * (animator?.GetFloat(key.Multiplier) ?? 0);
    }

    /// <summary>Parses a track, such as "badge.scale 0 0, 0.4 1.2 out-back, 0.6 1".</summary>
    internal static Track Parse(string line)
    {
        string[] halves = line.Trim().Split([' ', '\t'], 2);
        int dot = halves[0].LastIndexOf('.');
        // All other lines of a clip begin with a time, so this one may be misspelt.
        if (dot <= 0 || halves.Length < 2)
            throw new FormatException($"\"{halves[0]}\" should be a time, or \"object.member\" and its keys");
        return new(
            halves[0][..dot],
            halves[0][(dot + 1)..],
            [.. halves[1].Split(',', StringSplitOptions.TrimEntries).Select(ParseKey).OrderBy(k => k.Time)]
        );
    }

    /// <summary>
    /// Parses a key: its time, its value and optionally its easing. Examples: "0.4 1.2 out-back", "0 yes", "1 #FF8800",
    /// "0.2 90 0 0", "0.5 2*WalkSpeed".
    /// </summary>
    static Key ParseKey(string text)
    {
        string[] words = text.Split([' ', '\t'], StringSplitOptions.RemoveEmptyEntries);
        if (words.Length < 2)
            throw new FormatException($"\"{text}\" needs a time and a value");
        var key = new Key(Number(words[0]), default);
        if (words.Length > 2 && char.IsLetter(words[^1][0]))
        {
            key = key with { Ease = (Ease)ValueParser.Parse(words[^1], typeof(Ease)) };
            words = words[..^1];
        }

        const float opaque = 1; // for a colour
        return words[1..] switch
        {
            ["yes"] => key with { Value = Vector4.One },
            ["no"] => key with { Value = Vector4.Zero },
            [['#', ..] hex] => key with { Value = ParseColor(hex) },
            [var word] when word.Split('*') is [var factor, var name] => key with
            {
                Value = new(Number(factor)),
                Multiplier = name,
            },
            [var all] => key with { Value = new(Number(all)) },
            [var x, var y] => key with { Value = new(Number(x), Number(y), 0, opaque) },
            [var x, var y, var z] => key with { Value = new(Number(x), Number(y), Number(z), opaque) },
            _ => throw new FormatException($"\"{text}\" has more than three numbers"),
        };

        static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);

        static Vector4 ParseColor(string hex)
        {
            var color = Color.Parse(hex);
            return new(color.R, color.G, color.B, color.A);
        }
    }
}
