namespace Korvo.Core.Signals;

using Korvo.Game.DTO;

/// <summary>The player has just received these items.</summary>
public sealed class TakeItemSignal(List<InventoryItemDto> reward) : IGameSignal
{
    public readonly List<InventoryItemDto> Reward = reward;
}
