namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>A notification with an image, which slides in from the edge of the screen.</summary>
public class BaseSideNotificationData(CraftNotificationType type, ItemFactory itemFactory) : NotificationData
{
    protected const string InvestmentEffectKey = "side_notifications.investment_effect_applied";

    public CraftNotificationType NotificationTipe { get; } = type;
    protected ItemFactory ItemFactory { get; } = itemFactory;
}
