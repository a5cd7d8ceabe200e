namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Game.DTO;

/// <summary>Shows an enchantment from the inventory.</summary>
public sealed class EnchantInfoPopupView : SellingCardView
{
    protected override int Sell(ItemBase item, SellItemSignal sale, Action onComplete)
    {
        _playerController.SellRune(sale.ItemsToSell, onComplete);
        return sale.ItemsToSell.Count;
    }

    // Returns the same stack, because it remains the same object until all of it is sold.
    protected override ItemBase GetRemainingItem(ItemBase item) => item;
}
