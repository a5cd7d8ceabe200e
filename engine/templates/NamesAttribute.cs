namespace Korvo.Engine;

/// <summary>
/// Says what kind of thing the text of a member names, so that checks of content can look whether there is one.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NamesAttribute(string kind) : Attribute
{
    /// <summary>A message that others listen to.</summary>
    public const string Message = "message";
    public const string Node = "node";
    public const string View = "view";

    /// <summary>Of anything that can be loaded.</summary>
    public const string Address = "address";

    /// <summary>Of something in a template, as it is written there.</summary>
    public const string Object = "object";

    /// <summary>The key of a text in the player's language.</summary>
    public const string Text = "text";

    /// <summary>The id of anything in the tables.</summary>
    public const string Id = "id";

    public string Kind => kind;
}
