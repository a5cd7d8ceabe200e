namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Receives at the start of a season whether the player can take part in the ladder.</summary>
public sealed class LadderStartLogic(AsyncDeserialize deserialize, Player player) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PvPBattleInfoDto>(jsonObject, record => player.UpdatePvPBattleInfo(record));
}
