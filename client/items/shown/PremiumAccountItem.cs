namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>Premium time. The server sends minutes, but the count of the item is in seconds.</summary>
public sealed class PremiumAccountItem(long duration, CurrencyConfig visualConfig, ItemContext context)
    : AccountStatusItem(duration * 60, visualConfig, context)
{
    public override ItemType ItemType => ItemType.PREMIUM;

    public Color Color { get; set; } = Color.Parse("771313");
    public override long Duration => ItemCount;

    [Unused]
    public long PremiumDurationInDays => ItemCount;

    public sealed class Factory : Factory<long, CurrencyConfig, PremiumAccountItem>;
}
