namespace Korvo.Core.Signals;

using System.Numerics;
using Korvo.Game.Craft;

/// <summary>A craft slot shows, moves or hides its tooltip.</summary>
public sealed class UpdateCraftTooltipSignal(Vector2 position, CraftSlot slot, bool isNeedShow) : IGameSignal
{
    /// <summary>On the screen.</summary>
    public readonly Vector2 Position = position;
    public readonly CraftSlot Slot = slot;
    public readonly bool IsNeedShow = isNeedShow;
}
