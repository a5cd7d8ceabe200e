namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Learns whether the player may fight for the ladder, when a season begins.</summary>
public sealed class LadderStartLogic(AsyncDeserialize deserialize, Player player) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PvPBattleInfoDto>(jsonObject, record => player.UpdatePvPBattleInfo(record));
}
