namespace Korvo.Game.Player.Categories;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>A tab inside a main tab, with the items that it lists.</summary>
public class SubCategoryItem(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    /// <summary>Whether this sub-category lists all items of its main category.</summary>
    public bool IsAggregateCategory;

    public List<ItemBase> Items { get; } = [];
    public int ItemsCount => Items.Count;

    public virtual void HandleItem(ItemBase itemBase) => AddItemIfOwned(itemBase, Items);

    /// <summary>Adds an item to the list, unless its count is 0.</summary>
    protected void AddItemIfOwned(ItemBase item, List<ItemBase> list)
    {
        if (item.ItemCount < 1)
            return;
        list.Add(item);
        // This tab also shows the notification badge of the item.
        (item as INotificationBadge)?.SetParent(this);
    }

    public sealed class SubCategoryFactory : Factory<string, SubCategoryItem>;
}
