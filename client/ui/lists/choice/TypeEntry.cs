namespace Korvo.UI;

/// <summary>The ways to show things of one class.</summary>
public sealed class TypeEntry
{
    /// <summary>The class with its namespace.</summary>
    public string TypeName;

    /// <summary>The name for things that no variant fits.</summary>
    public string DefaultName;
    public List<VariantData> VariantList = [];
}
