namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>Super premium time. The server sends minutes, but the count of the item is in whole days.</summary>
public sealed class SuperPremiumAccountItem(long duration, CurrencyConfig visualConfig, ItemContext context)
    : AccountStatusItem(duration / 1440, visualConfig, context)
{
    public override ItemType ItemType => ItemType.SUPER_PREMIUM;
    public override long Duration => ItemCount * 24 * 3600;

    public sealed class Factory : Factory<long, CurrencyConfig, SuperPremiumAccountItem>;
}
