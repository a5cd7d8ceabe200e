namespace Korvo.Game.Shop.Items;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>An item in the shop, created from a server record. Each update of the shop replaces all items.</summary>
[IsBase]
public abstract class BasePurchaseItem(ItemContext context) : ShownItem(context), INotificationBadge
{
    /// <summary>The sub-category of all items, because the shop only has main categories.</summary>
    const string SubCategory = "exception_sub_category";

    INotificationBadge _parent;

    public override ItemType ItemType => ItemType.NONE;
    public override long BaseItemCount { get; set; } = 1;
    public override string SubCatagory => SubCategory;
    public override bool IsVisible => !IsHidden;

    public virtual string SKU => "";
    public virtual string GroupId => "";
    public virtual string VisualId => "shop_item_back_blue";
    public virtual string Icon => "";
    public virtual Color Color => default;
    public virtual bool IsHidden => false;
    public virtual bool IsHit => false;
    public virtual int SortOrder => 0;

    /// <summary>The price in the game's own currencies; null if the item costs real money.</summary>
    public virtual ItemBase FirstPrice => null;

    /// <summary>
    /// The items that the player gets; null if there are none. <see cref="BonusRewards"/> can also be null.
    /// </summary>
    public List<ItemBase> Rewards { get; private set; }
    public List<ItemBase> BonusRewards { get; private set; }
    public ItemBase FirstReward => Rewards?.FirstOrDefault();

    [Unused]
    public virtual INotificationBadge BadgeInterface => this;

    public virtual List<string> GetId() => [SKU];

    public virtual INotificationBadge GetParent() => _parent;

    public virtual void SetParent(INotificationBadge parent) => _parent = parent;

    /// <summary>Items with a higher SortOrder come first.</summary>
    public override int CompareValues(ItemBase other)
    {
        int order = other is BasePurchaseItem entry ? entry.SortOrder.CompareTo(SortOrder) : 0;
        return order != 0 ? order : base.CompareValues(other);
    }

    protected void BuildRewards(List<ShortItemDto> rewards, List<ShortItemDto> bonus)
    {
        Rewards = [];
        CreateReward(rewards, Rewards);
        // Without a bonus, BonusRewards stays null. Other members check this.
        if (bonus is { Count: > 0 })
        {
            BonusRewards = [];
            CreateReward(bonus, BonusRewards);
        }
    }

    protected virtual void CreateReward(List<ShortItemDto> records, List<ItemBase> items)
    {
        var rewards = ItemBase.CreateItems(_context.Factory, records);
        foreach (var reward in rewards)
            reward.MakeFake(); // The player does not own it yet.
        items.AddRange(rewards);
    }
}
