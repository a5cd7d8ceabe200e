namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Takes the player's whole state when the server sends it anew.</summary>
public sealed class UpdatePlayerClientLogic(
    AsyncDeserialize deserialize,
    Player player,
    DynamicConfig config,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.ConvertZip<PlayerDTO>(
            jsonObject,
            record =>
            {
                player.FromDto(config, record);
                gameMessenger.RaiseEvent(new PlayerDataUpdateSignal());
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
            }
        );
}
