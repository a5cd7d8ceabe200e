namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A place in a window that other components can find by its name.</summary>
public sealed class RectObject
{
    /// <summary>
    /// Used with <see cref="RefersToAttribute"/> for template values that contain the name of such a place.
    /// </summary>
    public const string NameKind = "place";

    [Authored]
    public string Name;

    [Authored("at")]
    public RectTransform ObjectTransform;
}
