/*
 * Passes on a challenge from someone else, with the friend as its initiator; replies to the
 * player's own challenges go through CreateDuelLogic instead.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>A friend has challenged the player to a duel.</summary>
public sealed class DuelInviteLogic(AsyncDeserialize deserialize, FriendsDuelController duels) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<DuelInviteNotification>(
            jsonObject,
            record => duels.DuelInvite(record.BattleId, record.EndOfWaiting, initiator: record.FriendId)
        );
}
