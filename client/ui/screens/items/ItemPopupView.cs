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
        if (item is ItemArtifact && uids is [var only])
            _playerController.SellItem(only, onComplete);
        else if (item is ItemArtifact)
            _playerController.SellItems(uids, onComplete);
        else if (item is ItemCatalyst)
            _playerController.SellCatalyst(uids, onComplete);
        else
            _playerController.SellCurrency(uids[0], sale.CurrencyCount, onComplete);
        return item is ItemArtifact or ItemCatalyst ? uids.Count : sale.CurrencyCount;
    }
}
