namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A list whose elements can be dragged out at the top. When the pointer leaves the list there, the list stops
/// scrolling. If an element is being dragged out, the list also goes back to its previous position.
/// </summary>
public sealed class ReturnedScrollRect : ScrollView
{
    /// <summary>
    /// The smallest slope (vertical by horizontal distance) of a movement that drags an element out of the list. A
    /// flatter movement scrolls the list.
    /// </summary>
    const float MinSlope = 0.15f;

    /// <summary>Whether the player has pressed on an element that can be dragged out of the list.</summary>
    public Func<bool> IsElementHeld { get; set; }

    public override void OnDrag(PointerEvent e)
    {
        if (!VisibleRect.TryGetLocalPoint(e.Position, out var point))
            return;

        bool isAboveList = point.Y > 0;
        if (!isAboveList)
        {
            base.OnDrag(e);
            return;
        }

        var movement = e.Position - e.PressPosition;
        bool isSteep = MathF.Abs(movement.Y) >= MinSlope * MathF.Abs(movement.X);
        bool isDraggingElementOut = IsElementHeld() && isSteep;
        if (isDraggingElementOut)
        {
            CancelDrag(); // The list goes back to its previous position.
            return;
        }

        // The list stays where it is.
        OnEndDrag(e);
        StopMovement();
    }
}
