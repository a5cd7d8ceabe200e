/*
 * Reports the opponent's departure to PvPMatchmakingModel. The text is still converted, although
 * the callback reads nothing from the record.
 */
namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>The opponent has left before the battle.</summary>
public sealed class ResetRatingBattleNotificationLogic(AsyncDeserialize deserialize, PvPMatchmakingModel matchmaking)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, _ => matchmaking.OpponentLeave());
}
