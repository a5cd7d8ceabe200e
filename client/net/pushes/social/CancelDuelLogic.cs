/*
 * Completes the duel that the pushed BattleId names; no other field of the response is passed on.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>A duel was cancelled.</summary>
public sealed class CancelDuelLogic(AsyncDeserialize deserialize, FriendsDuelController duels) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<CancelDuelBattleResponse>(jsonObject, record => duels.CompleteDuel(record.BattleId));
}
