namespace Korvo.Core.DataProvider;

/// <summary>Marks a base class whose members data paths can also use on derived classes.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class IsBaseAttribute(bool isNeedConsiderBaseClass = true) : Attribute
{
    public bool IsNeedConsiderBaseClass => isNeedConsiderBaseClass;
}
