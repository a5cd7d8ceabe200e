namespace Korvo.MiniGame;

/// <summary>How many pieces of each kind a run has.</summary>
public sealed class ItemsStatistic
{
    readonly Dictionary<DraggedItemType, int> _counts = [];

    /// <summary>An old item is melted down with the bars.</summary>
    public bool IsComplexMerge => GetItemsCount(DraggedItemType.SwordIngredient) > 0;

    public void AddItem(DraggedItemType type) => _counts[type] = GetItemsCount(type) + 1;

    public int GetItemsCount(DraggedItemType type) => _counts.GetValueOrDefault(type);
}
