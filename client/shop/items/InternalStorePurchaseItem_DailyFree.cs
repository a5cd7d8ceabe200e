namespace Korvo.Game.Shop;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Shop.Items;
using Korvo.Tools;

/// <summary>A gift that can be taken once a day.</summary>
public sealed class InternalStorePurchaseItem_DailyFree(
    InGameStore record,
    PlayerAccountInfo account,
    PersonalStoreReferncesStorage personalStoreReferncesStorage,
    ItemContext context
) : InternalStorePurchaseItem(record, account, context)
{
    public bool IsActive => !personalStoreReferncesStorage.TryGetDailyFreeItem(SKU);
    public int TimeToUpdate =>
        Math.Max(
            0,
            TimeTools.SecondsTo(TimeTools.GetLocalTime(personalStoreReferncesStorage.FreeDailyItemsTimeToUpdate))
        );

    public sealed class InternalStoreFactory_DailyFree : Factory<InGameStore, InternalStorePurchaseItem_DailyFree>;
}
