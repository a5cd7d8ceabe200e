namespace Korvo.Game.Shop;

using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>
/// Shows badges on the shop's tabs that contain today's gifts, until the player has taken the gifts. No button marks these
/// badges as read.
/// </summary>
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
        {
            if (item is not InternalStorePurchaseItem_DailyFree { IsActive: true })
                continue;

            // The tabs on the path to the gift also show the badge.
            string path = $"{item.MainCategory};{item.SubCatagory};{item.SKU}";
            _notifications.Add(Create(NotificationBadgeType.FREE_PURCHASE, path));
        }
    }

    void OnShopUpdated()
    {
        RecreateNotification();
        ExecuteUpdate();
    }
}
