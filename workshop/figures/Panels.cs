namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Builds interfaces in code, to try or to measure the engine without templates.</summary>
public static class Panels
{
    /// <summary>A new object with this component, at a place from the middle of its parent.</summary>
    public static T AddPanel<T>(this SceneObject parent, float x, float y, float width, float height)
        where T : Component, new()
    {
        var o = new SceneObject(typeof(T).Name, parent.Transform, true);
        o.Rect.AnchoredPosition = new(x, y);
        o.Rect.SizeDelta = new(width, height);
        return o.Add<T>();
    }
}
