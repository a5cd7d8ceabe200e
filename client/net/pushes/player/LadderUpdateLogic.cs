/*
 * Converts the text to a LadderUpdateDto and leaves the actual change to the player object.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

public sealed class LadderUpdateLogic(AsyncDeserialize deserialize, Player player) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<LadderUpdateDto>(jsonObject, record => player.UpdateLadder(record));
}
