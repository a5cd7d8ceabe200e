namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A place in a window that others find by its name.</summary>
public sealed class RectObject
{
    public string Name;
    [Authored("at")] public RectTransform ObjectTransform;
}
