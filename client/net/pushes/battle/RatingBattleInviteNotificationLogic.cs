/*
 * Passes the found opponent to PvPMatchmakingModel, which also receives the countdown and the news
 * that the opponent has left.
 */
namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>An opponent for a rated battle was found.</summary>
public sealed class RatingBattleInviteNotificationLogic(AsyncDeserialize deserialize, PvPMatchmakingModel matchmaking)
    : IClientLogic
{
    /// <summary>
    /// The arguments are positional, so their order must match EnemyFounded. Only the level is
    /// cast, because the method takes it as an int.
    /// </summary>
    public void Event(string jsonObject) =>
        deserialize.Convert<RatingBattleInviteNotificationDTO>(
            jsonObject,
            record =>
                matchmaking.EnemyFounded(
                    record.EnemyId,
                    record.EnemyName,
                    (int)record.EnemyLvl,
                    record.EnemyPower,
                    record.EnemyRating,
                    record.EnemyTier,
                    record.TimeToStart
                )
        );
}
