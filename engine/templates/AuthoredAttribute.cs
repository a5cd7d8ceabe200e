namespace Korvo.Engine;

/// <summary>Gives a field, property or event a short name for templates, beside its own name in code.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event)]
public sealed class AuthoredAttribute(string name) : Attribute
{
    public string Name => name;
}
