namespace Korvo.Game.Shop;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop.Items;

/// <summary>A gift in the shop that the player can take once a day.</summary>
public sealed class InternalStorePurchaseItem_DailyFree(
    InGameStore record,
    PlayerAccountInfo account,
    PersonalStoreReferncesStorage personalStoreReferncesStorage,
    ItemContext context
) : InternalStorePurchaseItem(record, account, personalStoreReferncesStorage, context)
{
    public sealed class InternalStoreFactory_DailyFree : Factory<InGameStore, InternalStorePurchaseItem_DailyFree>;
}
