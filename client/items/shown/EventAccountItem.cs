namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>The bonus of an event. Its count is the multiplier, not the duration.</summary>
public sealed class EventAccountItem(CurrencyConfig visualConfig, ItemContext context)
    : AccountStatusItem(FACTOR, visualConfig, context)
{
    const int FACTOR = 2;

    public override ItemType ItemType => ItemType.EVENT;
    public override string ItemId => "";

    [Unused]
    public float EventModifier => FACTOR;

    public sealed class Factory : Factory<CurrencyConfig, EventAccountItem>;
}
