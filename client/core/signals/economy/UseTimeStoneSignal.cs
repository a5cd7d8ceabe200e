namespace Korvo.Core.Signals;

using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>The player wants a time stone used on a craft.</summary>
public sealed class UseTimeStoneSignal(CraftSlot craftSlot, ItemCraftBooster stoneItem, bool isProgressOverflow)
    : IGameSignal
{
    public readonly CraftSlot CraftSlot = craftSlot;
    public readonly ItemCraftBooster StoneItem = stoneItem;

    /// <summary>The stone gives more than the craft still needs.</summary>
    public readonly bool IsProgressOverflow = isProgressOverflow;
}
