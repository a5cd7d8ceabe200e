namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Announces a new level. The news waits until a screen has room for the window about it.</summary>
public sealed class PlayerLevelUpClientLogic(AsyncDeserialize deserialize, LevelNews news) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PlayerLevelUpDto>(jsonObject, news.Add);
}
