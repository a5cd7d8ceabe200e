/*
 * Sells runes with their own request, and enables the scroll view of the added template only while
 * the popup is fully visible. Both the animation callbacks and the callback for added objects set
 * this state, so it is right whether the template is added before, during or after the show
 * animation.
 */
namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Shows a rune from the inventory, and compares its effects on the different classes.</summary>
public sealed class RuneInfoPopupView : SellingCardView
{
    /// <summary>
    /// Null until an added template contains a ScrollView. The latest template replaces it.
    /// </summary>
    ScrollView _scrollRect;

    protected override int Sell(ItemBase item, SellItemSignal sale, Action onComplete)
    {
        _playerController.SellRune(sale.ItemsToSell, onComplete);
        return sale.ItemsToSell.Count;
    }

    protected override ItemBase GetRemainingItem(ItemBase item) => _runeController.GetRune(item.ItemId);

    protected override void _prefabsDataView_OnObjectAdded(int index, SceneObject added)
    {
        base._prefabsDataView_OnObjectAdded(index, added);
        _scrollRect = added.GetComponentInChildren<ScrollView>();
        AllowScrolling(_viewState == ViewState.Visible);
    }

    protected override void ShowAnimationStart()
    {
        AllowScrolling(isAllowed: false);
        base.ShowAnimationStart();
    }

    protected override void ShowAnimationComplete()
    {
        // Every showing starts at the left edge. Y keeps its value.
        if (_scrollRect)
            _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { X = 0 };
        AllowScrolling(isAllowed: true);
        base.ShowAnimationComplete();
    }

    protected override void HideAnimationStart()
    {
        AllowScrolling(isAllowed: false);
        base.HideAnimationStart();
    }

    void AllowScrolling(bool isAllowed) => _scrollRect.OrNull()?.Enabled = isAllowed;
}
