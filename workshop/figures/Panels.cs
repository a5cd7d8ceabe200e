namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Builds interfaces in code, to test or measure the engine without templates.</summary>
public static class Panels
{
    /// <summary>Adds an object with this component, at an offset from the middle of its parent.</summary>
    public static T AddPanel<T>(this SceneObject parent, float x, float y, float width, float height)
        where T : Component, new()
    {
        var o = new SceneObject(typeof(T).Name, parent.Transform, isUi: true);
        o.Rect.AnchoredPosition = new(x, y);
        o.Rect.SizeDelta = new(width, height);
        return o.AddComponent<T>();
    }
}
