namespace Korvo.Core.DataProvider;

/// <summary>Sets the name with which data paths to this model begin.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class DataRootAttribute(string className) : Attribute
{
    public string ClassName => className;
}
