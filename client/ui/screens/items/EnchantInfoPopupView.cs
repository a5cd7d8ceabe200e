namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Game.DTO;

/// <summary>The card of an enchantment in store.</summary>
public sealed class EnchantInfoPopupView : SellingCardView
{
    protected override int Sell(ItemBase item, SellItemSignal sale, Action onComplete)
    {
        _playerController.SellRune(sale.ItemsToSell, onComplete);
        return sale.ItemsToSell.Count;
    }

    // The stack stays the same object while anything is left of it.
    protected override ItemBase RestOf(ItemBase item) => item;
}
