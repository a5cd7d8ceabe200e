namespace Korvo.Engine;

/// <summary>Says how large an object would like to be. Axis 0 is the width, 1 the height.</summary>
public interface ILayoutElement
{
    /// <summary>Called before the sizes are read: widths first, then, with the widths given, heights.</summary>
    void Measure(int axis) { }
    LayoutSize Size(int axis);
}

/// <summary>What an element tells its layout.</summary>
/// <param name="Preferred">The size at which all of it is seen; negative if it does not care.</param>
/// <param name="Flexible">Its share of the room that is left over.</param>
/// <param name="Shrinks">It can do with less where there is not enough room.</param>
public readonly record struct LayoutSize(float Preferred, float Flexible = 0, bool Shrinks = false);

/// <summary>Moves or sizes rectangles whenever the layout runs.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}
