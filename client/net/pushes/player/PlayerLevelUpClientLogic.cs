namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Announces a new level. The news waits until a screen has room for the window about it.</summary>
public sealed class PlayerLevelUpClientLogic(AsyncDeserialize deserialize, PlayerLevelUpData.PlayerLevelUpDataFactory levelUpFactory) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PlayerLevelUpDto>(jsonObject, record =>
        GameEventMessage.SendEvent(PLAYER_LEVEL_UP, data: levelUpFactory.Create(record), isBuffered: true));
}
