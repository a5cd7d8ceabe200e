namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Game.DTO;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows an item from the inventory. Runes and enchantments have their own popups.</summary>
public sealed class ItemPopupView : SellingCardView
{
    protected override void SubscribeToItem()
    {
        base.SubscribeToItem();
        Subscribe(TRY_SHOW_RUNE_SCREEN, ShowRuneScreen);
    }

    protected override int Sell(ItemBase item, SellItemSignal sale, Action onComplete)
    {
        var uids = sale.ItemsToSell;
        switch (item)
        {
            // The server has separate requests for one piece of gear and for several.
            case ItemArtifact when uids.Count == 1:
                _playerController.SellItem(uids[0], onComplete);
                return 1;
            case ItemArtifact:
                _playerController.SellItems(uids, onComplete);
                return uids.Count;
            case ItemCatalyst:
                _playerController.SellCatalyst(uids, onComplete);
                return uids.Count;
            default:
                _playerController.SellCurrency(uids[0], sale.CurrencyCount, onComplete);
                return sale.CurrencyCount;
        }
    }
}
