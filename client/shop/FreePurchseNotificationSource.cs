namespace Korvo.Game.Shop;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Marks the way to today's gifts in the shop until they are taken.</summary>
public sealed class FreePurchseNotificationSource : NotificationSource
{
    readonly ShopStorage _shopStorage;

    public FreePurchseNotificationSource(ShopStorage shopStorage)
    {
        _shopStorage = shopStorage;
        shopStorage.OnUpdated += OnShopUpdated;
    }

    public override void Dispose() => _shopStorage.OnUpdated -= OnShopUpdated;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        foreach (var item in _shopStorage.AllItems.Values)
            if (item is InternalStorePurchaseItem_DailyFree { IsActive: true })
                _notifications.Add(
                    Create(NotificationBadgeType.FREE_PURCHASE, $"{item.MainCategory};{item.SubCatagory};{item.SKU}")
                );
    }

    void OnShopUpdated()
    {
        RecreateNotification();
        ExecuteUpdate();
    }
}
