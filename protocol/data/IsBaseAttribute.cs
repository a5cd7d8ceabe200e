namespace Korvo.Core.DataProvider;

/// <summary>Marks a base class whose data names also serve the classes derived from it.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class IsBaseAttribute(bool isNeedConsiderBaseClass = true) : Attribute
{
    public bool IsNeedConsiderBaseClass => isNeedConsiderBaseClass;
}
