/*
 * Turns the property lines of a style into text settings, a box shape and a list of layers.
 * Style.ComputeStyle makes a builder for the state it computes, passes the lines that apply to
 * ApplyLine, from the base style to the derived one, and then takes Result. Each call changes what
 * earlier lines left there, so the order of calls matters. The colours must be complete before the
 * first call, because colour words are resolved at once.
 */
namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Builds a <see cref="Result"/> from the lines of a style.</summary>
internal sealed class ComputedStyleBuilder(StyleSheet sheet, Dictionary<string, string> colors)
{
    /// <summary>
    /// Read its Opacity only after the last line is applied: the value is computed from the layers
    /// on first read and then kept.
    /// </summary>
    public ComputedStyle Result { get; } = new();

    /// <summary>
    /// Needs at least one word, without the state prefix, which Style.AppliesInState ensures. If a
    /// guard fails, the line ends in the default case, so a known property with unusable values is
    /// reported there too.
    /// </summary>
    public void ApplyLine(StyleLine line, Span<string> words)
    {
        var text = Result.Text;
        switch (words[0])
        {
            case "font"
                when words.Length == 3
                    && TryParseFontWidth(words[1], out var width)
                    && int.TryParse(words[2], out int weight):
                Result.Text = text with { Width = width, Weight = weight };
                break;
            // "size 50%" sets RelativeSize to 0.5 and keeps the earlier Size. "size 20" must also
            // reset RelativeSize, or a fraction from a base style would remain.
            case "size" when words.Length == 2 && Length.TryParse(words[1], out var size):
                Result.Text = size.IsFraction
                    ? text with
                    {
                        RelativeSize = size.Value,
                    }
                    : text with
                    {
                        Size = size.Value,
                        RelativeSize = 0,
                    };
                break;
            case "spacing" when TryParseNumber(words, out float spacing):
                Result.Text = text with { LineSpacing = spacing };
                break;
            case "down" when TryParseNumber(words, out float down):
                Result.Text = text with { DownwardOffset = down };
                break;
            case "color" when words.Length == 2:
                Result.Text = text with { Color = ParseColor(line, words[1]) };
                break;
            case "gradient" when words is [_, _, ">", _]:
                Result.Text = text with
                {
                    Gradient = new(ParseColor(line, words[1]).ToColor(), ParseColor(line, words[3]).ToColor()),
                };
                break;
            case "outline" when words is [_, "none"]:
                Result.Text = text with { OutlineWidth = 0 };
                break;
            // The slice drops the property name, so for "outline ink 2" TryParseNumber gets "ink"
            // and "2" and reads the 2.
            case "outline" when words.Length == 3 && TryParseNumber(words[1..], out float width):
                Result.Text = text with { Outline = ParseColor(line, words[1]), OutlineWidth = width };
                break;
            case "round" or "pointed" or "bubble" when TryReadShape(words):
                break;
            // Drops the layers of base styles and earlier lines, while text, shape and corners
            // stay.
            case "clear" when words.Length == 1:
                Result.Layers.Clear();
                break;
            case "fill" or "line" or "picture" or "corners" or "tile" when words.Length > 1:
                ReadLayer(line, words);
                break;
            default:
                sheet.AddError(line, $"\"{string.Join(' ', words)}\" is not a property");
                break;
        }
    }

    SKColor ParseColor(StyleLine line, string text) => new StyleColorParser(sheet, colors, line).Parse(text);

    /// <summary>Parses a word and its number, such as "spacing 1.2". False if the words have another form.</summary>
    static bool TryParseNumber(Span<string> words, out float number)
    {
        number = 0;
        if (words.Length != 2 || !Length.TryParse(words[1], out var length) || length.IsFraction)
            return false;

        number = length.Value;
        return true;
    }

    static bool TryParseFontWidth(string text, out FontWidth width)
    {
        (bool isKnown, width) = text switch
        {
            "normal" => (true, FontWidth.Normal),
            "semi-condensed" => (true, FontWidth.SemiCondensed),
            "condensed" => (true, FontWidth.Condensed),
            _ => (false, default),
        };
        return isKnown;
    }

    /// <summary>Reads a shape, such as "round 12", "round 12 12 0 0", "pointed 27" or "bubble 21".</summary>
    bool TryReadShape(Span<string> words)
    {
        if (words.Length is not (2 or 5))
            return false;

        bool areCornersEqual = words.Length == 2;
        // Filled separately from Result, so that a bad third or fourth radius leaves the earlier
        // corners and shape untouched.
        var corners = new Length[4];
        for (int i = 0; i < 4; i++)
        {
            string word = areCornersEqual ? words[1] : words[i + 1];
            if (!Length.TryParse(word, out corners[i]))
                return false;
        }

        Result.Corners = corners;
        Result.Shape = words[0] switch
        {
            "pointed" => BoxShape.Pointed,
            "bubble" => BoxShape.Bubble,
            _ => BoxShape.Round,
        };
        return true;
    }

    /// <summary>Reads a layer, such as "fill ink > white across" or "picture coin size 40".</summary>
    void ReadLayer(StyleLine line, Span<string> words)
    {
        var kind = Enum.Parse<LayerKind>(words[0], ignoreCase: true);
        bool hasColors = kind is LayerKind.Fill or LayerKind.Line;
        int next = 2;
        var stops = new List<SKColor>();
        if (hasColors)
        {
            stops.Add(ParseColor(line, words[1]));
            // For "fill ink > white across", this adds white and stops with next at 4, the first
            // option. A ">" without a colour after it is left to the option loop, which rejects
            // it.
            while (next + 1 < words.Length && words[next] == ">")
            {
                stops.Add(ParseColor(line, words[next + 1]));
                next += 2;
            }
        }
        var layer = new StyleLayer
        {
            Kind = kind,
            Colors = hasColors ? [.. stops] : null,
            Picture = hasColors ? null : words[1],
        };

        // Options apply in the order written: "grow 4 down 2" gives a top margin of -2 and a
        // bottom margin of -6, but "down 2 grow 4" gives -4 for both, because grow overwrites the
        // margins.
        while (next < words.Length)
        {
            string option = words[next];
            next++;
            if (layer.TrySetOption(option))
                continue;

            string value = next < words.Length ? words[next] : "";
            if (!Length.TryParse(value, out var length) || !layer.TrySetOption(option, length))
            {
                sheet.AddError(
                    line,
                    $"\"{option}\" is not an option of a layer, or its number is missing or has the wrong unit"
                );
                // One bad option discards the whole layer, which is added only after the loop.
                return;
            }
            next++;
        }
        Result.Layers.Add(layer);
    }
}
