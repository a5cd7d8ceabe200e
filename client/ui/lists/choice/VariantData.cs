namespace Korvo.UI;

/// <summary>A way to show things of one class that all its conditions hold for.</summary>
public sealed class VariantData
{
    public string Name;
    public List<CompareData> CompareData = [];

    /// <summary>The variant's place in the list of variants, from 1 on.</summary>
    public int Index;

    internal bool Fits(object dataObject)
    {
        foreach (var condition in CompareData)
            if (!condition.Holds(dataObject))
                return false;
        return CompareData.Count > 0;
    }
}
