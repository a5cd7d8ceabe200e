namespace Korvo.Engine;

/// <summary>
/// The names of layers, by which cameras and ray casts select objects, and of sorting layers, which define the order of
/// drawing.
/// </summary>
public static class Names
{
    public const int Default = 0;
    public const int Ui = 5;

    static readonly List<string> Layers = [];
    static readonly List<string> Sorting = [];

    static Names() => Reset();

    /// <summary>The index of a layer. A new name gets the next free index; there can be 32 layers.</summary>
    public static int Layer(string name) => NumberOf(Layers, name, 32);

    /// <summary>The bit mask of several layers, for cameras and ray casts.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            mask |= 1 << Layer(name);
        return mask;
    }

    public static string LayerName(int layer) => layer < Layers.Count ? Layers[layer] : "";

    /// <summary>Sorting layers are drawn in the order in which they are declared.</summary>
    public static void DeclareSortingLayers(params ReadOnlySpan<string> names)
    {
        foreach (string name in names)
            SortingLayer(name);
    }

    public static int SortingLayer(string name) => NumberOf(Sorting, name, int.MaxValue);

    static int NumberOf(List<string> names, string name, int most)
    {
        int at = names.IndexOf(name);
        if (at >= 0)
            return at;
        if (names.Count == most)
            throw new InvalidOperationException($"No room for a layer \"{name}\": there are {most} already.");
        names.Add(name);
        return names.Count - 1;
    }

    internal static void Reset()
    {
        Layers.Clear();
        Layers.AddRange(["Default", "Ground", "SelectedBuilding", "BattleGhost", "Invisible", "UI"]);
        Sorting.Clear();
        Sorting.Add("Default");
    }
}
