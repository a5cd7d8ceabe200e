namespace Korvo.UI;

/// <summary>A template variant. It is used for objects that meet all its conditions.</summary>
public sealed class VariantData
{
    public string Name;
    public List<CompareData> CompareData = [];

    /// <summary>The position of the variant in its list, starting at 1.</summary>
    public int Index;

    internal bool Matches(object dataObject)
    {
        foreach (var condition in CompareData)
            if (!condition.IsMet(dataObject))
                return false;
        return CompareData.Count > 0;
    }
}
