namespace Korvo.Core.DataProvider;

/// <summary>Names the root under which a model of this class is found by data paths.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class DataRootAttribute(string className) : Attribute
{
    public string ClassName => className;
}
