namespace Korvo.Game.Shop;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Answers whoever asks for the shop, until there is one. A button may have told him something better by then.</summary>
public sealed class ClosedShop(UIMessenger uiMessenger, NotificationController notifications) : IInitializable
{
    public void Initialize()
    {
        foreach (string way in new[] { SHOW_SHOP_SCREEN_VIEW, NEED_GO_TO_SHOP }) uiMessenger.Subscribe(way, _ => Clock.Next(Answer));
    }

    void Answer()
    {
        if (notifications.CurrentNotification == null) notifications.ShowNotification(new() { Text = "notifications.not_open".Translate() });
    }
}
