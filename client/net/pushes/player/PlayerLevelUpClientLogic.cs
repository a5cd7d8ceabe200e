namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Receives a new level of the player. The popup about the level opens when the current screen allows it.
/// </summary>
public sealed class PlayerLevelUpClientLogic(AsyncDeserialize deserialize, LevelUpQueue news) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PlayerLevelUpDto>(jsonObject, news.Add);
}
