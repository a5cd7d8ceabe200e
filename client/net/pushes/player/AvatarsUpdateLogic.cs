namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Receives the portraits and frames that the player owns.</summary>
public sealed class AvatarsUpdateLogic(AsyncDeserialize deserialize, AvatarStorage avatarStorage) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<AccountAvatarData>(jsonObject, record => avatarStorage.UpdateData(record));
}
