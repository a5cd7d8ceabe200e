namespace Korvo.Game.Shop.Items;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Tools;

/// <summary>An item that the shop sells for the game's own currencies.</summary>
[IsBase]
public class InternalStorePurchaseItem : BasePurchaseItem
{
    protected readonly InGameStore _inGameStore;
    readonly PersonalStoreReferncesStorage _personalStoreReferncesStorage;

    public InternalStorePurchaseItem(
        InGameStore record,
        PlayerAccountInfo account,
        PersonalStoreReferncesStorage personalStoreReferncesStorage,
        ItemContext context
    )
        : base(context)
    {
        _inGameStore = record;
        _personalStoreReferncesStorage = personalStoreReferncesStorage;
        if (record.Reward != null && !record.IsHidden)
            BuildRewards(record.Reward.GetValue(account.ABtestGroups), record.BonusReward);
    }

    public override string SKU => _inGameStore.StoreKey;
    public override string ItemId => _inGameStore.StoreKey;
    public override string ItemIcon => Icon;
    public override string Icon => _inGameStore.Icon;
    public override string GroupId => _inGameStore.GroupId;
    public override string VisualId => _inGameStore.VisualId;
    public override int SortOrder => _inGameStore.SortOrder;
    public override bool IsHit => _inGameStore.IsHit;
    public override bool IsHidden => _inGameStore.IsHidden;
    public override string MainCategory => _inGameStore.Category;
    public override string ItemNameLocalized => GetText(_inGameStore.Name);
    public override string LocalizedDescription => _inGameStore.Description;

    /// <summary>The colour of the item. It is white if the record has no valid colour.</summary>
    public override Color Color => Color.TryParse(_inGameStore.Color, out var color) ? color : Color.White;

    public InGameStoreItemType InternalType => _inGameStore.Type;
    public List<ItemBase> Price => CreateItems(_context.Factory, _inGameStore.Price);
    public override ItemBase FirstPrice => Price.FirstOrDefault();

    [Unused]
    public bool IsUpgradeFree => Price.TrueForAll(part => part.BaseItemCount == 0);

    /// <summary>Whether the player can still get the item today.</summary>
    public bool IsActive => !_personalStoreReferncesStorage.TryGetDailyFreeItem(SKU);

    /// <summary>The seconds until all daily items are available again.</summary>
    public int TimeToUpdate =>
        Math.Max(
            0,
            TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(_personalStoreReferncesStorage.FreeDailyItemsTimeToUpdate))
        );

    /// <summary>Compares two items. Free items and items of events come before items that are always sold.</summary>
    public override int CompareValues(ItemBase other)
    {
        int order = other is InternalStorePurchaseItem entry ? entry.InternalType.CompareTo(InternalType) : 0;
        return order != 0 ? order : base.CompareValues(other);
    }

    public sealed class InternalStoreFactory : Factory<InGameStore, InternalStorePurchaseItem>;
}
