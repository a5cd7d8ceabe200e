namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.UI;

/// <summary>Receives the badges that mark new content for the player.</summary>
public sealed class UpdateNotificationBadgeLogic(AsyncDeserialize deserialize, NotificationBadgeController badges)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerNotificationViewContainer>(jsonObject, badges.SetData);
}
