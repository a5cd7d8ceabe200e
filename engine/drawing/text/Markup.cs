namespace Korvo.Engine;

using System.Globalization;
using SkiaSharp;

/// <summary>The formatting that tags give to a part of the text.</summary>
internal readonly record struct TextTraits(
    SKColor? Color = null,
    int Weight = 0,
    bool Underline = false,
    string Link = null
)
{
    /// <summary>For the tag <c>&lt;b&gt;</c>: heavier than the surrounding text, which can have any weight.</summary>
    public const int Bold = -1;
}

/// <summary>
/// Removes the tags from a text and collects their formatting: <c>&lt;color=#RRGGBB&gt;</c>, <c>&lt;b&gt;</c>,
/// <c>&lt;u&gt;</c>, <c>&lt;link=address&gt;</c> and <c>&lt;font-weight=600&gt;</c>. A tag without an end applies to
/// the rest of the text. Unknown tags remain in the text.
/// </summary>
internal sealed class Markup
{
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
        var open = new List<(string Name, TextTraits Before)>();
        var traits = new TextTraits();
        var spans = new List<(int Start, TextTraits)> { (0, traits) };
        var links = new List<string>();
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || !Apply(text[(i + 1)..end]))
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

        bool Apply(string tag)
        {
            bool isClosing = tag.StartsWith('/');
            int equals = tag.IndexOf('=');
            string name = (equals < 0 ? tag[(isClosing ? 1 : 0)..] : tag[..equals]).Trim().ToLowerInvariant();
            string value = equals < 0 ? "" : tag[(equals + 1)..].Trim().Trim('"');
            if (!Names.Contains(name))
                return false;
            if (isClosing)
            {
                Close(name);
                return true;
            }

            var next = traits;
            switch (name)
            {
                case "b":
                    next = traits with { Weight = TextTraits.Bold };
                    break;
                case "u":
                    next = traits with { Underline = true };
                    break;
                case "color" when TryParseColor(value, out var color):
                    next = traits with { Color = color };
                    break;
                case "font-weight"
                    when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int weight):
                    next = traits with { Weight = weight };
                    break;
                case "link" when equals >= 0:
                    next = traits with { Link = value };
                    links.Add(value);
                    break;
                default:
                    return false;
            }

            open.Add((name, traits));
            traits = next;
            return true;
        }

        // Tags can be closed in any order, so only the formatting that the closed tag has set is reverted.
        void Close(string name)
        {
            int index = open.FindLastIndex(o => o.Name == name);
            if (index < 0)
                return;

            var traitsBefore = open[index].Before;
            open.RemoveAt(index);
            for (int i = index; i < open.Count; i++)
                open[i] = (open[i].Name, Undo(open[i].Before));
            traits = Undo(traits);

            TextTraits Undo(TextTraits t) =>
                name switch
                {
                    "color" => t with { Color = traitsBefore.Color },
                    "u" => t with { Underline = traitsBefore.Underline },
                    "link" => t with { Link = traitsBefore.Link },
                    _ => t with { Weight = traitsBefore.Weight },
                };
        }
    }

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
