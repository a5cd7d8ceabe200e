namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A place in a window that others find by its name.</summary>
public sealed class RectObject
{
    /// <summary>What others call the name of a place.</summary>
    public const string NameKind = "place";

    [Authored]
    public string Name;

    [Authored("at")]
    public RectTransform ObjectTransform;
}
