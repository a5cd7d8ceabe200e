namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>A note with a picture that slides in from the edge of the screen.</summary>
public class BaseSideNotificationData(CraftNotificationType type, ItemFactory itemFactory) : NotificationData
{
    protected const string InvestmentText = "side_notifications.investment_effect_applied";

    public CraftNotificationType NotificationTipe { get; } = type;
    protected ItemFactory ItemFactory { get; } = itemFactory;
}
