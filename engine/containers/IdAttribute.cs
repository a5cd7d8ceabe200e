namespace Korvo.Engine;

/// <summary>Requests the binding with this id, if several services have the same type.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class IdAttribute(string id) : Attribute
{
    public string Id => id;
}
