namespace Korvo.UI;

using Korvo.Engine;

/// <summary>An object in a window that other components can find by its name.</summary>
public sealed class RectObject
{
    /// <summary>
    /// Used with <see cref="RefersToAttribute"/> for template values that contain the name of such an object.
    /// </summary>
    public const string NameKind = "place";

    [Authored]
    public string Name;

    [Authored("at")]
    public RectTransform ObjectTransform;
}
