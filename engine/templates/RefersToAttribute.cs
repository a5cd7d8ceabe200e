namespace Korvo.Engine;

/// <summary>Marks a text that refers to something by name. The content check verifies that it exists.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RefersToAttribute(string kind) : Attribute
{
    /// <summary>A message that must be sent or handled somewhere else.</summary>
    public const string Message = "message";
    public const string Node = "node";
    public const string View = "view";

    /// <summary>The address of any content that can be loaded.</summary>
    public const string Address = "address";

    /// <summary>The name of an object in a template.</summary>
    public const string Object = "object";

    /// <summary>The key of a translated text.</summary>
    public const string Text = "text";

    /// <summary>An id from any of the game's tables.</summary>
    public const string Id = "id";

    public string Kind => kind;
}
