/*
 * Unpacks the reply for DuelCreated. Error is not examined here but passed on with the other
 * fields, so the controller must tell failure from success.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the reply to the player's own challenge.</summary>
public sealed class CreateDuelLogic(AsyncDeserialize deserialize, FriendsDuelController duels) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<DuelBattleCallbackModel>(
            jsonObject,
            record => duels.DuelCreated(record.Error, record.FriendId, record.BattleId, record.EndOfWaiting)
        );
}
