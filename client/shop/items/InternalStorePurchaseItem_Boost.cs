/*
 * Turns a boost record into a shop item with at most one reward, tinted in the record's colour.
 * PurchaseItemFactory creates it for the category "boosts", while price, texts and sort order come
 * from the base class.
 */
namespace Korvo.Game.Shop;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;
using Korvo.Game.Shop.Items;

/// <summary>A boost for buildings in the shop.</summary>
public sealed class InternalStorePurchaseItem_Boost(
    InGameStore record,
    PlayerAccountInfo account,
    PersonalStoreReferncesStorage personalStoreReferncesStorage,
    ItemContext context
) : InternalStorePurchaseItem(record, account, personalStoreReferncesStorage, context)
{
    [Unused]
    public string AlternateIcon => _inGameStore.Icon + "_alternate";

    [Unused]
    public string BackgroundColoredIcon => _inGameStore.Color + "_icon";

    protected override void CreateReward(List<ShortItemDto> records, List<ItemBase> items)
    {
        // A boost is always a single reward.
        var firstRecord = (records ?? []).Take(1).ToList();
        // Null or empty records give null here, so items stays as it was.
        var reward = CreateItems(_context.Factory, firstRecord).FirstOrDefault();
        if (reward == null)
            return;

        // Color falls back to white for a text that cannot be parsed. A reward of another type is
        // added without a tint.
        if (reward is BoostBaseItem boost)
            boost.Color = Color;
        items.Add(reward);
    }

    public sealed class InternalStoreFactory_Boost : Factory<InGameStore, InternalStorePurchaseItem_Boost>;
}
