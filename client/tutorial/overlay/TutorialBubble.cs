namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>A text beside the highlight, with a line between them.</summary>
public sealed class TutorialBubble : Component
{
    /// <summary>The corner of the highlight where the bubble is.</summary>
    public enum BubblePosition
    {
        RightDown = 0,
        LeftDown = 1,
        LeftUp = 2,
        RightUp = 3,

        /// <summary>To the right of the highlight, a little below its upper edge.</summary>
        Activity = 4,
    }

    const float LineInset = 12;
    static readonly Vector2 ActivityPlace = new(36, -91);

    [Authored("text")]
    Label _text;

    [Authored("line")]
    RectTransform _line;

    /// <summary>
    /// The distance between the bubble and the corner of the highlight, in both directions. The line bridges it.
    /// </summary>
    [Authored]
    float _lineOffset;

    RectTransform Rect => Object.Rect;

    public void SetText(string text) => _text.Text = text;

    public void UpdateBubblePosition(BubblePosition position)
    {
        UpdatePosition(position);
        UpdateLine(position);
    }

    public void UpdatePosition(BubblePosition position)
    {
        bool isActivity = position == BubblePosition.Activity;
        var corner = GetCorner(position);
        var outwards = 2 * corner - Vector2.One;

        var anchor = isActivity ? Vector2.One : corner; // For an activity, the upper right corner.
        Rect.AnchorMax = anchor;
        Rect.AnchorMin = anchor;
        Rect.Pivot = Vector2.One - corner;
        Rect.AnchoredPosition = isActivity ? ActivityPlace : outwards * _lineOffset;
    }

    public void UpdateLine(BubblePosition position)
    {
        // The corner of the bubble that is next to the highlight.
        var corner = Vector2.One - GetCorner(position);
        var inwards = Vector2.One - 2 * corner;
        _line.AnchorMax = corner;
        _line.AnchorMin = corner;
        _line.AnchoredPosition = inwards * LineInset;

        float angle = position switch
        {
            BubblePosition.LeftDown => -135,
            BubblePosition.LeftUp => 135,
            BubblePosition.RightUp => 45,
            _ => -45,
        };
        _line.LocalEuler = new(0, 0, angle);
    }

    /// <summary>Returns the corner of the highlight. 0, 0 is the lower left one.</summary>
    static Vector2 GetCorner(BubblePosition position) =>
        position switch
        {
            BubblePosition.LeftDown => new(0, 0),
            BubblePosition.LeftUp => new(0, 1),
            BubblePosition.RightUp => new(1, 1),
            _ => new(1, 0),
        };
}
