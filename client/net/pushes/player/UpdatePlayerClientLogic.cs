namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Receives the player's complete state.</summary>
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

    public void Event(string jsonObject) => deserialize.ConvertZip<PlayerDTO>(jsonObject, ApplyPlayer);

    protected virtual void ApplyPlayer(PlayerDTO record)
    {
        player.FromDto(config, record);
        OnPlayerUpdated();
        // Services and windows have separate messengers.
        gameMessenger.RaiseEvent(new PlayerDataUpdateSignal());
        uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    /// <summary>Called after the player's models were updated, before any event is raised.</summary>
    protected virtual void OnPlayerUpdated() { }
}
