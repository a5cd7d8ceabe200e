namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>The client's copy of the player's state, refilled whenever the server sends it. The client never computes it.</summary>
public sealed class Player
{
    public event Action OnPlayerDataUpdated;

    public int ID { get; private set; }
    public string AccountId { get; private set; }

    /// <summary>Becomes true with the first state from the server.</summary>
    public SpecialReactiveProperty<bool> IsInited { get; } = new(false);

    public Player FromDto(DynamicConfig config, PlayerDTO record)
    {
        ID = record.ID;
        AccountId = record.AccountId;
        IsInited.Value = true;
        OnPlayerDataUpdated?.Invoke();
        return this;
    }
}
