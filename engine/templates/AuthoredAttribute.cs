namespace Korvo.Engine;

/// <summary>Marks a member that templates or graphs set. Required for fields, because no code sets them.</summary>
/// <param name="name">A short name for use in templates and graphs, in addition to the one in code.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event)]
public sealed class AuthoredAttribute(string name = null) : Attribute
{
    public string Name => name;
}
