namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A place in a window that other components can find by its name.</summary>
public sealed class RectObject
{
    /// <summary>The kind of name for <see cref="NamesAttribute"/>: marks template values that name a place.</summary>
    public const string NameKind = "place";

    [Authored]
    public string Name;

    [Authored("at")]
    public RectTransform ObjectTransform;
}
