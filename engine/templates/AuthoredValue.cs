namespace Korvo.Engine;

using System.Reflection;

/// <summary>A value that content has written: where it stands, what it is set on, and what it was understood as.</summary>
public sealed record AuthoredValue(string File, int Line, MemberInfo Member, object Value)
{
    /// <summary>For what a template writes after "@": the class of the component that shows it.</summary>
    public Type Binder { get; init; }
    /// <summary>In the reading of which template; null for what is none.</summary>
    public string Template { get; init; }
    /// <summary>The element or step in which it is written: what stands there together belongs together.</summary>
    public object Owner { get; init; }
}

/// <summary>A component that a template has added: where it stands, in the reading of which template, and what is set on it.</summary>
public sealed record AuthoredComponent(string Template, string File, int Line, Type Type, IReadOnlyList<MemberInfo> Filled);

/// <summary>Says what kind of thing the text of a member names, so that checks of content can look whether there is one.</summary>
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
