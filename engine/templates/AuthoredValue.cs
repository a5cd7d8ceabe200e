namespace Korvo.Engine;

using System.Reflection;

/// <summary>A value in a content file: its position, the member that it sets, and the parsed value.</summary>
public sealed record AuthoredValue(string File, int Line, MemberInfo Member, object Value)
{
    /// <summary>For a binding ("@PATH"), the class of the component that updates the member.</summary>
    public Type Binder { get; init; }

    /// <summary>The template that was compiled. The value can also be from a template that is used in it.</summary>
    public string Template { get; init; }

    /// <summary>The XML element or script step that contains the value, to find other values next to it.</summary>
    public object Owner { get; init; }
}

/// <summary>
/// A component that a template adds: the template, the position in its file, the members that are set on it and on its
/// records, and the methods that its events call.
/// </summary>
public sealed record AuthoredComponent(
    string Template,
    string File,
    int Line,
    Type Type,
    IReadOnlyList<MemberInfo> UsedMembers
);
