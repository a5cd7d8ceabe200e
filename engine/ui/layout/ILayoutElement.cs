namespace Korvo.Engine;

/// <summary>Reports the preferred size of an object to the layout. Axis 0 is the width, axis 1 the height.</summary>
public interface ILayoutElement
{
    /// <summary>Called before <see cref="GetSize"/>. Heights are measured after all widths are set.</summary>
    void Measure(int axis) { }
    LayoutSize GetSize(int axis);
}

/// <summary>The size that an element requests.</summary>
/// <param name="Preferred">The size at which everything is visible. Negative if the element has no preference.</param>
/// <param name="Flexible">Its share of the remaining space.</param>
/// <param name="Shrinks">Whether it accepts less if there is too little space.</param>
public readonly record struct LayoutSize(float Preferred, float Flexible = 0, bool Shrinks = false);

/// <summary>Positions or resizes rectangles in a layout pass.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}
