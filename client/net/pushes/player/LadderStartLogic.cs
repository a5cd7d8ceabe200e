namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>
/// Receives whether the player can take part in the ladder. The server sends this at the start of a season.
/// </summary>
public sealed class LadderStartLogic(AsyncDeserialize deserialize, Player player) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PvPBattleInfoDto>(jsonObject, record => player.UpdatePvPBattleInfo(record));
}
