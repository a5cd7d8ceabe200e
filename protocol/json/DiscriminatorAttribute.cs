namespace Korvo.Protocol;

/// <summary>Marks a base record that is read as one of its derived records, selected by a JSON key.</summary>
/// <remarks>
/// Derived records declare their values with <see cref="VariantAttribute"/>; without it, the value is the class name.
/// Any other value creates the base record itself.
/// </remarks>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class DiscriminatorAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>The key values that select this record. If the list is empty, the record is never selected.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class VariantAttribute(params object[] values) : Attribute
{
    public object[] Values => values;
}
