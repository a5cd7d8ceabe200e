namespace Korvo.Core.Signals;

using Korvo.Game.DTO;

/// <summary>The player has moved to another league, and may get rewards.</summary>
public sealed class PvPRewards(string newTierId, string pastTierId, List<InventoryItemDto> rewards, bool isTierUp)
    : IGameSignal
{
    public readonly string NewTierId = newTierId;
    public readonly string PastTierId = pastTierId;
    public readonly List<InventoryItemDto> Rewards = rewards;
    public readonly bool IsTierUp = isTierUp;
}
