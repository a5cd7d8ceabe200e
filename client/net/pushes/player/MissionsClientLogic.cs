/*
 * Passes the received missions to the player's campaign storage, then announces the change.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Takes how far the player has come in the missions.</summary>
public sealed class MissionsClientLogic(AsyncDeserialize deserialize, Player player, GameMessenger gameMessenger) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PlayerMissionDto>(jsonObject, record =>
    {
        player.CampaignsStorage.Update(record.PlayerMissions);
        // The signal is created without mission data, so it must follow the update of the storage.
        gameMessenger.RaiseEvent(new MissionsUpdateSignal());
    });
}
