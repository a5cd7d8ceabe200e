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

/// <summary>Takes the player's state after a login, which completes the login.</summary>
public sealed class LoginClientLogic(
    AsyncDeserialize deserialize,
    Player player,
    DynamicConfig config,
    SocialAuthenticationController socialAuthentication,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.ConvertZip<PlayerDTO>(
            jsonObject,
            record =>
            {
                Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, 0);
                player.FromDto(config, record);
                QuibrelLog.SetUserID(player.ID.ToString(CultureInfo.InvariantCulture));
                gameMessenger.RaiseEvent(new LoginSignal(player.ID));
                gameMessenger.RaiseEvent(new PlayerDataUpdateSignal());
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
                VantorLog.PrecreatedLogs.SendLogin();
                if (record.IsNewAccount)
                    VantorLog.PrecreatedLogs.SendNewUser($"{socialAuthentication.SelectedProvider}");
            }
        );
}
