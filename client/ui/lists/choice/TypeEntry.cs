namespace Korvo.UI;

/// <summary>The template variants for objects of one class.</summary>
public sealed class TypeEntry
{
    /// <summary>The full name of the class.</summary>
    public string TypeName;

    /// <summary>The name that is used if no variant matches.</summary>
    public string DefaultName;
    public List<VariantData> VariantList = [];
}
