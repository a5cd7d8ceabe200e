namespace Korvo.Game.Player.Categories;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>A tab within a tab, with the items that it lists.</summary>
public class SubCategoryItem(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    /// <summary>Lists all items of its main category.</summary>
    public bool IsAggregateCategory;

    public List<ItemBase> Items { get; } = [];
    public int ItemsCount => Items.Count;

    public virtual void HandleItem(ItemBase itemBase) => Take(itemBase, Items);

    /// <summary>What the player has none of is not listed.</summary>
    protected void Take(ItemBase item, List<ItemBase> list)
    {
        if (item.ItemCount < 1)
            return;
        list.Add(item);
        (item as INotificationBadge)?.SetParent(this);
    }

    public sealed class SubCategoryFactory : Factory<string, SubCategoryItem>;
}
