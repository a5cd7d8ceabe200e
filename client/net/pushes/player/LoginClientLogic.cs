/*
 * Extends the handling of player updates with the steps of a login: resetting the reconnect count,
 * logging the login and raising LoginSignal.
 */
namespace Korvo.Net;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Social;
using Korvo.UI;

/// <summary>Receives the player's state after a login, and completes the login.</summary>
public sealed class LoginClientLogic(
    AsyncDeserialize deserialize,
    Player player,
    DynamicConfig config,
    SocialAuthenticationController socialAuthentication,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : UpdatePlayerClientLogic(deserialize, player, config, gameMessenger, uiMessenger)
{
    protected override void ApplyPlayer(PlayerDTO record)
    {
        Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, 0);
        base.ApplyPlayer(record);
        VantorLog.PrecreatedLogs.SendLogin();
        // A new account is logged in addition to the login, together with the selected sign-in
        // provider.
        if (record.IsNewAccount)
            VantorLog.PrecreatedLogs.SendNewUser($"{socialAuthentication.SelectedProvider}");
    }

    protected override void OnPlayerUpdated()
    {
        // The user ID is set before the signal, so that it is already known to the log when
        // listeners react. The invariant culture keeps its format independent of the device's
        // language.
        QuibrelLog.SetUserID(Player.ID.ToString(CultureInfo.InvariantCulture));
        GameMessenger.RaiseEvent(new LoginSignal(Player.ID));
    }
}
