namespace Korvo.Engine;

using System.Globalization;
using System.Numerics;

/// <summary>
/// The anchors, position and size of a rectangle. Templates write them as a short text:
/// <code>
/// center 600x400           in the middle of the parent
/// top-right 24 16 96x96    24 from the right edge, 16 from the top
/// left 24 16 700x*         700 wide, 24 from the left edge, 16 from the top and bottom edges
/// fill                     the whole parent
/// fill 24                  the parent with a margin of 24
/// fill 24 16               with a margin of 24 at the sides, 16 at the top and bottom
/// fill 8 16 24 32          with margins at the left, top, right and bottom
/// </code>
/// Distances are measured inwards from the edges. From the middle, they are measured to the right and up.
/// </summary>
public readonly record struct RectPlacement(
    Vector2 AnchorMin,
    Vector2 AnchorMax,
    Vector2 Pivot,
    Vector2 Position,
    Vector2 SizeDelta
)
{
    static readonly Dictionary<string, Vector2> Places = new()
    {
        ["top-left"] = new(0, 1),
        ["top"] = new(0.5f, 1),
        ["top-right"] = new(1, 1),
        ["left"] = new(0, 0.5f),
        ["center"] = new(0.5f, 0.5f),
        ["right"] = new(1, 0.5f),
        ["bottom-left"] = new(0, 0),
        ["bottom"] = new(0.5f, 0),
        ["bottom-right"] = new(1, 0),
    };

    public static readonly RectPlacement Fill = new(Vector2.Zero, Vector2.One, new(0.5f), default, default);

    public static RectPlacement Parse(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["fill", ..])
            return ParseFill(text, [.. words.Skip(1).Select(ParseNumber)]);

        var place = Places["center"];
        var numbers = new List<float>();
        string size = null;
        foreach (string word in words)
        {
            if (word == words[0] && Places.TryGetValue(word, out var named))
                place = named;
            else if (word.Contains('x'))
                size = size == null ? word : throw CreateFormatException(text);
            else
                numbers.Add(ParseNumber(word));
        }

        if (size == null || numbers.Count is 1 or > 2)
            throw CreateFormatException(text);
        var distance = numbers.Count == 2 ? new Vector2(numbers[0], numbers[1]) : default;
        var sides = size.Split('x');
        if (sides.Length != 2)
            throw CreateFormatException(text);

        Vector2 min = place;
        Vector2 max = place;
        Vector2 pivot = place;
        Vector2 position = default;
        Vector2 sizeDelta = default;
        for (int axis = 0; axis < 2; axis++)
        {
            if (sides[axis] == "*")
            {
                min[axis] = 0;
                max[axis] = 1;
                pivot[axis] = 0.5f;
                sizeDelta[axis] = -2 * distance[axis];
            }
            else
            {
                sizeDelta[axis] = ParseNumber(sides[axis]);
                position[axis] = place[axis] == 1 ? -distance[axis] : distance[axis];
            }
        }
        return new(min, max, pivot, position, sizeDelta);
    }

    static RectPlacement ParseFill(string text, float[] margins)
    {
        var (left, top, right, bottom) = margins switch
        {
            [] => (0, 0, 0, 0),
            [var all] => (all, all, all, all),
            [var sides, var ends] => (sides, ends, sides, ends),
            [var l, var t, var r, var b] => (l, t, r, b),
            _ => throw CreateFormatException(text),
        };
        // Fill has its anchors in the corners of the parent and its pivot in the middle, so the position is that of
        // the middle.
        return Fill with
        {
            Position = new((left - right) / 2, (bottom - top) / 2),
            SizeDelta = new(-left - right, -top - bottom),
        };
    }

    static float ParseNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new FormatException($"\"{word}\" is not a number.");

    static FormatException CreateFormatException(string text) =>
        new($"\"{text}\" is not a placement. Examples: \"top-right 24 16 96x96\", \"fill 24\".");

    /// <summary>Returns the same rectangle, described by another pivot.</summary>
    public RectPlacement WithPivot(Vector2 pivot) =>
        this with
        {
            // The position is measured from the pivot's place between the anchors, so their distance does not matter.
            Position = Position + (pivot - Pivot) * SizeDelta,
            Pivot = pivot,
        };

    public static RectPlacement FromTransform(RectTransform rect) =>
        new(rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition, rect.SizeDelta);

    public void ApplyTo(RectTransform rect)
    {
        rect.AnchorMin = AnchorMin;
        rect.AnchorMax = AnchorMax;
        rect.Pivot = Pivot;
        rect.SizeDelta = SizeDelta;
        rect.AnchoredPosition = Position;
    }
}
