namespace Korvo.Core.Signals;

using System.Numerics;
using Korvo.Game.Craft;

/// <summary>Asks to show, move or hide the tooltip of a craft slot.</summary>
public sealed class UpdateCraftTooltipSignal(Vector2 position, CraftSlot slot, bool isNeedShow) : IGameSignal
{
    /// <summary>In screen coordinates.</summary>
    public readonly Vector2 Position = position;
    public readonly CraftSlot Slot = slot;
    public readonly bool IsNeedShow = isNeedShow;
}
