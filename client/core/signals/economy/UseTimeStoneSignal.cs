namespace Korvo.Core.Signals;

using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>The player wants to use a time stone for a craft.</summary>
public sealed class UseTimeStoneSignal(CraftSlot craftSlot, ItemCraftBooster stoneItem, bool isProgressOverflow)
    : IGameSignal
{
    public readonly CraftSlot CraftSlot = craftSlot;
    public readonly ItemCraftBooster StoneItem = stoneItem;

    /// <summary>Whether the stone skips more time than the craft still needs.</summary>
    public readonly bool IsProgressOverflow = isProgressOverflow;
}
