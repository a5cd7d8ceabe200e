/*
 * Styles a label from a PlatformEventTextEntity and leaves its text alone. The whole style is
 * replaced with each entity, so nothing carries over from the one before.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.PlatformEventService;

/// <summary>Applies the colours, size and alignment from the data to a text in an event's banner.</summary>
public sealed class PlatformTextEntityDataView : AbstractDataView
{
    [Authored("styles")]
    Label _text;

    protected override void SetOutput(object obj)
    {
        // Null fails this test too, and the label then keeps its last style.
        if (obj is not PlatformEventTextEntity entity)
            return;
        _text.Gradient = new(entity.TopColor, entity.DownColor);
        _text.FontSize = entity.TextSize;
        // Bottom becomes Lower and top becomes Upper, so bottomLeft gives LowerLeft. A value
        // without its own case is centred both ways.
        _text.Align = entity.TextAlignmentType switch
        {
            TextAlignmentType.bottomCenter => Align.LowerCenter,
            TextAlignmentType.bottomLeft => Align.LowerLeft,
            TextAlignmentType.bottomRight => Align.LowerRight,
            TextAlignmentType.centerLeft => Align.MiddleLeft,
            TextAlignmentType.centerRight => Align.MiddleRight,
            TextAlignmentType.topCenter => Align.UpperCenter,
            TextAlignmentType.topLeft => Align.UpperLeft,
            TextAlignmentType.topRight => Align.UpperRight,
            _ => Align.MiddleCenter,
        };
    }
}
