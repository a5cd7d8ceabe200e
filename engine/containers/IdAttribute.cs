namespace Korvo.Engine;

/// <summary>Asks for the binding with this id, where several services share a type.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class IdAttribute(string id) : Attribute
{
    public string Id => id;
}
