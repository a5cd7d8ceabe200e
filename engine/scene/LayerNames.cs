namespace Korvo.Engine;

/// <summary>
/// The names of layers, by which cameras and ray casts select objects, and of sorting layers, which define the order of
/// drawing.
/// </summary>
public static class LayerNames
{
    public const int Default = 0;
    public const int Ui = 1;

    static readonly List<string> LayerList = [];
    static readonly List<string> SortingLayerList = [];

    static LayerNames() => Reset();

    /// <summary>The index of a layer. A new name gets the next free index; there can be 32 layers.</summary>
    public static int GetLayer(string name) => GetOrAddIndex(LayerList, name, 32);

    /// <summary>The bit mask of several layers, for cameras and ray casts.</summary>
    public static int GetMask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            mask |= 1 << GetLayer(name);
        return mask;
    }

    public static string GetLayerName(int layer) => layer < LayerList.Count ? LayerList[layer] : "";

    /// <summary>Sorting layers are drawn in the order in which they are declared.</summary>
    public static void DeclareSortingLayers(params ReadOnlySpan<string> names)
    {
        foreach (string name in names)
            GetOrAddIndex(SortingLayerList, name, int.MaxValue);
    }

    public static int GetSortingLayer(string name) => GetOrAddIndex(SortingLayerList, name, int.MaxValue);

    static int GetOrAddIndex(List<string> names, string name, int maxCount)
    {
        int at = names.IndexOf(name);
        if (at >= 0)
            return at;
        if (names.Count == maxCount)
            throw new InvalidOperationException(
                $"The layer \"{name}\" cannot be added: there are already {maxCount} layers."
            );
        names.Add(name);
        return names.Count - 1;
    }

    internal static void Reset()
    {
        LayerList.Clear();
        LayerList.AddRange(["Default", "UI"]); // At the indices of the constants above.
        SortingLayerList.Clear();
        SortingLayerList.Add("Default");
    }
}
