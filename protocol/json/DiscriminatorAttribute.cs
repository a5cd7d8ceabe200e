namespace Korvo.Protocol;

/// <summary>Marks a base record that is read as the derived record which the value of a key selects.</summary>
/// <remarks>
/// Each derived record names its values with <see cref="VariantAttribute"/>; without one, its value is its class name.
/// Any other value reads the base itself.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class DiscriminatorAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>
/// The discriminator values that select this record. With none, it is only ever read by its own class.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class VariantAttribute(params object[] values) : Attribute
{
    public object[] Values => values;
}
