namespace Korvo.Engine;

/// <summary>
/// Templates and graphs set this. Each field that they set says so, since no code is seen to fill it.
/// </summary>
/// <param name="name">A short name for them, beside the one in code.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event)]
public sealed class AuthoredAttribute(string name = null) : Attribute
{
    public string Name => name;
}
