namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A popup for an item that can be sold. It sends the request, and closes if nothing is left.</summary>
public abstract class SellingCardView : ItemCardView
{
    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    PlayerCurrencies _playerCurrencies;
    ItemFactory _itemFactory;

    /// <summary>Whether the whole stack is being sold. Then the popup closes without waiting for the reply.</summary>
    bool _isNeedAutoHide;

    [Inject]
    void ConstructSeller(Player player, ItemFactory itemFactory)
    {
        _playerCurrencies = player.PlayerCurrencies;
        _itemFactory = itemFactory;
    }

    long Coins => _playerCurrencies.GetCurrencyItem(PlayerCurrencies.SOFT)?.ItemCount ?? 0;

    /// <returns>The number of items that are sold.</returns>
    protected abstract int Sell(ItemBase item, SellItemSignal sale, Action onComplete);

    /// <summary>Returns the item to show after a sale; null if nothing is left.</summary>
    protected virtual ItemBase GetRemainingItem(ItemBase item) => _artifactsStorage.GetItem(item.ItemId);

    protected override void SubscribeToItem()
    {
        base.SubscribeToItem();
        _isNeedAutoHide = false; // It may still be set by the last sale.
        Subscribe<SellItemSignal>(OnSell);
    }

    void OnSell(SellItemSignal sale)
    {
        var item = SelectedItem;
        if (item == null)
            return;

        long countBefore = item.ItemCount;
        long coinsBefore = Coins;
        SetWaitingForReply(isWaiting: true);
        int soldCount = Sell(item, sale, () => OnSellComplete(item, coinsBefore));
        _isNeedAutoHide = soldCount == countBefore;
        // Stops updating the card, which would be empty while the popup closes. Opening the popup updates it again.
        if (_isNeedAutoHide)
            GetComponent<ContextDataViewModel>().SetActiveMode(false);
    }

    void OnSellComplete(ItemBase item, long coinsBefore)
    {
        if (!IsAlive)
            return;

        SetWaitingForReply(isWaiting: false);
        if (SelectedItem == item)
            SelectedItem = GetRemainingItem(item);

        var earnedCoins = ItemType.COIN.Of(PlayerCurrencies.SOFT, Coins - coinsBefore);
        if (earnedCoins.Value > 0)
            _flyItemComponent.CreateFlyingItem(_itemFactory.GetItem(earnedCoins));
    }

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        // The popup in which the player has confirmed the sale closes first.
        bool hasTransitionEnded = !message.isStarted;
        bool isOnTopAgain = hasTransitionEnded && !message.IsScreenNode && IsUsedBy(message.Node);
        if (_isNeedAutoHide && isOnTopAgain)
        {
            _isNeedAutoHide = false;
            GameEventMessage.SendBack(Object);
        }
    }
}
