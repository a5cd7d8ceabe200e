namespace Korvo.Engine;

/// <summary>Reports the size that an object would like to have. Axis 0 is the width, 1 the height.</summary>
public interface ILayoutElement
{
    /// <summary>Called before the sizes are read: widths first, then, with the widths given, heights.</summary>
    void Measure(int axis) { }
    LayoutSize Size(int axis);
}

/// <summary>The size that an element asks for.</summary>
/// <param name="Preferred">The size at which all of it is visible; negative if it has no preference.</param>
/// <param name="Flexible">Its share of the room that is left over.</param>
/// <param name="Shrinks">Whether it accepts less where there is not enough room.</param>
public readonly record struct LayoutSize(float Preferred, float Flexible = 0, bool Shrinks = false);

/// <summary>Moves or sizes rectangles whenever the layout runs.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}
