namespace Korvo.Social;

using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>How the clan's fight against its boss stands.</summary>
public sealed class ClanBossData(ClanChestModel chest, PlayerCurrencies currencies)
{
    public int ClanWounds => chest.ClanWounds;
    public int CurrentChestWounds => chest.CurrentChestWounds;
    public int WoundsToNextChest => chest.WoundsToNextChest;
    public bool PriceTooHigh => chest.Price is not [var price, ..] || !currencies.IsHave(price.Id, price.Value);
}
