namespace Korvo.Engine;

using System.Reflection;

/// <summary>
/// A value that content has written: where it stands, what it is set on, and what it was understood as.
/// </summary>
public sealed record AuthoredValue(string File, int Line, MemberInfo Member, object Value)
{
    /// <summary>For what a template writes after "@": the class of the component that shows it.</summary>
    public Type Binder { get; init; }

    /// <summary>In the reading of which template; null for what is none.</summary>
    public string Template { get; init; }

    /// <summary>The element or step in which it is written: what stands there together belongs together.</summary>
    public object Owner { get; init; }
}

/// <summary>
/// A component that a template has added: where it stands, in the reading of which template, what is set on it and on
/// its records, and which methods its events call.
/// </summary>
public sealed record AuthoredComponent(
    string Template,
    string File,
    int Line,
    Type Type,
    IReadOnlyList<MemberInfo> Used
);
