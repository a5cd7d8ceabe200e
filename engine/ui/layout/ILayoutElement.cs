namespace Korvo.Engine;

/// <summary>Says how large an object would like to be. Axis 0 is the width, 1 the height.</summary>
public interface ILayoutElement
{
    /// <summary>Called before the sizes are read: widths first, then, with the widths given, heights.</summary>
    void Measure(int axis) { }
    LayoutSize Size(int axis);
}

/// <summary>What a layout asks of an element; a negative preferred size says nothing.</summary>
public readonly record struct LayoutSize(float Preferred, float Flexible = 0)
{
    public static readonly LayoutSize None = new(-1);
}

/// <summary>Moves or sizes rectangles whenever the layout runs.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}
