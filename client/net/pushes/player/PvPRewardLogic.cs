/*
 * Turns the record into a PvPRewards message. Nothing is stored here, so any effect depends on the
 * listeners.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;

/// <summary>The player has moved to another league.</summary>
public sealed class PvPRewardLogic(AsyncDeserialize deserialize, GameMessenger gameMessenger) : IClientLogic
{
    /// <summary>
    /// The new tier is passed before the past one.
    /// </summary>
    public void Event(string jsonObject) =>
        deserialize.Convert<PvPRewardDto>(
            jsonObject,
            record =>
                gameMessenger.RaiseEvent(
                    new PvPRewards(record.NewTierId, record.PastTierId, record.Rewards, record.IsPromotion)
                )
        );
}
