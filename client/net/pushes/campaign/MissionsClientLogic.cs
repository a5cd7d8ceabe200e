/*
 * Brings the mission states to DailyMissionsController and to the player's campaigns, then signals
 * the change. MissionUpdateClientLogic inherits Event unchanged, so full lists and partial updates
 * take the same path.
 */
namespace Korvo.Net;

using DailyMissions;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Receives the states of all missions.</summary>
public class MissionsClientLogic(
    AsyncDeserialize deserialize,
    DailyMissionsController dailyMissions,
    Player player,
    GameMessenger gameMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerMissionDto>(
            jsonObject,
            record =>
            {
                // A missing list becomes an empty one, so neither of the two calls below receives
                // null.
                var missions = record.PlayerMissions ?? [];
                dailyMissions.UpdateMissionsState(missions);
                player.CampaignsStorage.Update(missions);
                // Raised after both updates, because the signal carries no missions and listeners
                // must look them up.
                gameMessenger.RaiseEvent<MissionsUpdateSignal>(null);
            }
        );
}

/// <summary>Receives the states of the missions that have changed.</summary>
public sealed class MissionUpdateClientLogic(
    AsyncDeserialize deserialize,
    DailyMissionsController dailyMissions,
    Player player,
    GameMessenger gameMessenger
) : MissionsClientLogic(deserialize, dailyMissions, player, gameMessenger);
