namespace Korvo.Engine;

using System.Globalization;
using SkiaSharp;

/// <summary>The formatting that tags give to a part of the text.</summary>
/// <param name="Weight">0 for the weight of the label.</param>
internal readonly record struct TextTraits(
    SKColor? Color = null,
    int Weight = 0,
    bool Underline = false,
    string Link = null
)
{
    /// <summary>For the tag <c>&lt;b&gt;</c>: heavier than the label, which can have any weight.</summary>
    public const int Bold = -1;
}

/// <summary>
/// Removes the tags from a text and collects their formatting: <c>&lt;color=#RRGGBB&gt;</c>, <c>&lt;b&gt;</c>,
/// <c>&lt;u&gt;</c>, <c>&lt;link=address&gt;</c> and <c>&lt;font-weight=600&gt;</c>. A tag without an end applies to
/// the rest of the text. Unknown tags remain in the text.
/// </summary>
internal sealed class Markup
{
    /// <summary>All tags. <see cref="ApplyTag"/> also checks their values, which a closing tag does not have.</summary>
    static readonly string[] Names = ["color", "b", "u", "link", "font-weight"];

    public string Text { get; private init; }
    public List<(int Start, TextTraits Traits)> Spans { get; private init; } = [];
    public List<string> Links { get; private init; } = [];

    public static Markup FromPlainText(string text) => new() { Text = text, Spans = { (0, new TextTraits()) } };

    public static Markup Parse(string text)
    {
        if (!text.Contains('<'))
            return FromPlainText(text);

        var plain = new System.Text.StringBuilder(text.Length);
        var openTags = new List<(string Name, string Value)>();
        var traits = new TextTraits();
        var spans = new List<(int Start, TextTraits)> { (0, traits) };
        var links = new List<string>();
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            bool isTag = end >= 0 && TryReadTag(text[(i + 1)..end]); // Changes the traits.
            if (!isTag)
            {
                plain.Append(text[i]);
                continue;
            }

            i = end;
            if (spans[^1].Start == plain.Length)
                spans.RemoveAt(spans.Count - 1);
            spans.Add((plain.Length, traits));
        }
        return new()
        {
            Text = plain.ToString(),
            Spans = spans,
            Links = links,
        };

        bool TryReadTag(string tag)
        {
            int equals = tag.IndexOf('=');
            string name = equals < 0 ? tag : tag[..equals];
            string value = equals < 0 ? null : tag[(equals + 1)..].Trim().Trim('"');
            bool isClosing = value == null && name.StartsWith('/');
            name = name[(isClosing ? 1 : 0)..].Trim().ToLowerInvariant();
            if (!Names.Contains(name))
                return false;

            if (isClosing)
            {
                int index = openTags.FindLastIndex(open => open.Name == name);
                if (index >= 0)
                    openTags.RemoveAt(index);
            }
            else
            {
                if (ApplyTag(traits, name, value) == null)
                    return false;
                openTags.Add((name, value));
                if (name == "link")
                    links.Add(value);
            }

            // Tags can be closed in any order, so the formatting is computed from those that are still open.
            traits = openTags.Aggregate(
                new TextTraits(),
                (result, open) => ApplyTag(result, open.Name, open.Value).Value
            );
            return true;
        }
    }

    /// <summary>Adds the formatting of a tag. Returns null if the tag's value is missing or invalid.</summary>
    static TextTraits? ApplyTag(TextTraits traits, string name, string value) =>
        name switch
        {
            "b" => traits with { Weight = TextTraits.Bold },
            "u" => traits with { Underline = true },
            "color" when value != null && TryParseColor(value, out var color) => traits with { Color = color },
            "font-weight" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int weight) =>
                traits with
                {
                    Weight = weight,
                },
            "link" when value != null => traits with { Link = value },
            _ => null,
        };

    static bool TryParseColor(string text, out SKColor color)
    {
        color = default;
        if (text.StartsWith('#'))
            return TryParseHexColor(text, out color);

        (bool isKnown, color) = text.ToLowerInvariant() switch
        {
            "red" => (true, SKColors.Red),
            "green" => (true, new SKColor(0, 255, 0)), // SKColors.Green is darker.
            "blue" => (true, SKColors.Blue),
            "white" => (true, SKColors.White),
            "black" => (true, SKColors.Black),
            "yellow" => (true, SKColors.Yellow),
            "orange" => (true, SKColors.Orange),
            _ => (false, default),
        };
        return isKnown;
    }

    /// <summary>Parses #RRGGBB or #RRGGBBAA. The first character is not checked.</summary>
    internal static bool TryParseHexColor(string text, out SKColor color)
    {
        color = default;
        if (text.Length is not (7 or 9))
            return false;
        var digits = text.AsSpan(1);
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;

        // Skia expects the alpha first.
        bool hasAlpha = text.Length == 9;
        color = new SKColor(hasAlpha ? value >> 8 | value << 24 : 0xFF000000 | value);
        return true;
    }
}
