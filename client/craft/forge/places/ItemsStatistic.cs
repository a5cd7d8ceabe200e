namespace Korvo.MiniGame;

/// <summary>The number of items of each type in a run.</summary>
public sealed class ItemsStatistic
{
    readonly Dictionary<DraggedItemType, int> _counts = [];

    /// <summary>Whether an old item is melted together with the bars.</summary>
    public bool IsComplexMerge => GetItemsCount(DraggedItemType.SwordIngredient) > 0;

    public void AddItem(DraggedItemType type) => _counts[type] = GetItemsCount(type) + 1;

    public int GetItemsCount(DraggedItemType type) => _counts.GetValueOrDefault(type);
}
