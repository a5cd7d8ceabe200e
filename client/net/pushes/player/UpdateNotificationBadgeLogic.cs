namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Learns what the player has not looked at yet.</summary>
public sealed class UpdateNotificationBadgeLogic(AsyncDeserialize deserialize, NotificationBadgeController badges)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerNotificationViewContainer>(jsonObject, badges.SetData);
}
