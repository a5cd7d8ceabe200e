namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Takes the player's whole state when the server sends it anew.</summary>
public class UpdatePlayerClientLogic(
    AsyncDeserialize deserialize,
    Player player,
    DynamicConfig config,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IClientLogic
{
    protected Player Player => player;
    protected GameMessenger GameMessenger => gameMessenger;

    public void Event(string jsonObject) => deserialize.ConvertZip<PlayerDTO>(jsonObject, Take);

    protected virtual void Take(PlayerDTO record)
    {
        player.FromDto(config, record);
        Filled();
        gameMessenger.RaiseEvent(new PlayerDataUpdateSignal());
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    /// <summary>The player's models are up to date, and nobody has been told yet.</summary>
    protected virtual void Filled() { }
}
