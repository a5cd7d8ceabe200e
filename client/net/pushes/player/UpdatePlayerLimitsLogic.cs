/*
 * Converts the pushed limits, stores them in PlayerLimits and then announces the change on both
 * messengers, because the UI and the game's services listen separately.
 */
namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Receives the player's current limits, such as the number of heroes in a battle.</summary>
public sealed class UpdatePlayerLimitsLogic(
    AsyncDeserialize deserialize,
    PlayerLimits playerLimits,
    UIMessenger uiMessenger,
    GameMessenger gameMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerLimitClientView>(
            jsonObject,
            record =>
            {
                VantorLog.Log(LogCategory.REMOTE, "Player limits updated");
                playerLimits.UpdateLimits(record);
                // Raised only after UpdateLimits, so that a handler that reads the limits sees the
                // new numbers; Player.FreeSlotsCount, for example, is calculated from them at each
                // read.
                uiMessenger.Raise(UIEvents.UIEventsName.PLAYER_LIMITS_UPDATED);
                gameMessenger.RaiseEvent(new PlayerLimitsUpdateSignal());
            }
        );
}
