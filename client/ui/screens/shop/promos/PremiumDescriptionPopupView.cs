/*
 * Shows one of two pages and slides to the other on request. PrepareShow picks the first page from
 * the cache and puts both in the middle; SwitchDescription then moves them sideways. The alpha of
 * the super premium page tells which page is shown, and _animationSequence is non-null while a
 * slide runs, which blocks further switches and the back button.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Explains premium and super premium, on two pages that slide.</summary>
public sealed class PremiumDescriptionPopupView : ShopPromoPopupView
{
    [Authored("slides")]
    float _showDescriptionTime = 0.28f;

    [Authored("premium")]
    RectTransform _premiumDescription;

    [Authored("superPremium")]
    RectTransform _superPremiumDescription;

    [Authored("premiumAlpha")]
    CanvasGroup _premiumDescriptionCanvasGroup;

    [Authored("superPremiumAlpha")]
    CanvasGroup _superPremiumDescriptionCanvasGroup;

    [Authored("middle")]
    RectTransform _popupNormalPosition;

    [Authored("width")]
    RectTransform _parentWindowSizeTransform;

    Sequence _animationSequence;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cache) => _cacheDataController = cache;

    public override void PrepareShow()
    {
        bool isPremium =
            _cacheDataController.GetData<string>(UIConst.CURRENT_PREMIUM_DESCRIPTION_DATA)
            == UIConst.SHOP_CATEGORY_PREMIUM_ID;
        _premiumDescriptionCanvasGroup.Alpha = isPremium ? 1 : 0;
        _superPremiumDescriptionCanvasGroup.Alpha = isPremium ? 0 : 1;

        // SwitchDescription may have moved the pages.
        _superPremiumDescription.AnchoredPosition = _popupNormalPosition.AnchoredPosition;
        _premiumDescription.AnchoredPosition = _popupNormalPosition.AnchoredPosition;

        // The button that opens the shop is hidden only if the player comes from there, so the flag is reset.
        RunWhenHidden(() => _cacheDataController.AddCacheData(UIConst.IS_NEED_HIDE_SHOP_BUTTON, false));
        base.PrepareShow();
    }

    protected override void PrepareHide()
    {
        // Brings a running slide to its end instead of leaving both pages halfway.
        _animationSequence?.Kill(complete: true);
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        _animationSequence?.Kill();
        base.Destroyed();
    }

    /// <summary>
    /// True means that the press is used up, so the back button is ignored during a slide.
    /// </summary>
    public override bool HandleBackButton() => _animationSequence != null;

    public void MoveLeft() => SwitchDescription(direction: 1);

    public void MoveRight() => SwitchDescription(direction: -1);

    void SwitchDescription(int direction)
    {
        if (_animationSequence != null)
            return;

        // Relies on the alpha being exactly 0 or 1 between slides. PrepareShow and the end of each
        // slide see to that.
        bool isPremiumShown = _superPremiumDescriptionCanvasGroup.Alpha == 0;
        var oldPage = isPremiumShown ? _premiumDescription : _superPremiumDescription;
        var newPage = isPremiumShown ? _superPremiumDescription : _premiumDescription;
        var oldGroup = isPremiumShown ? _premiumDescriptionCanvasGroup : _superPremiumDescriptionCanvasGroup;
        var newGroup = isPremiumShown ? _superPremiumDescriptionCanvasGroup : _premiumDescriptionCanvasGroup;

        // With a width of 800 and direction 1, the new page starts at -800 and slides to 0 while
        // the old one leaves to 800. Direction -1 mirrors this.
        float distance = _parentWindowSizeTransform.Size.X * direction;
        newPage.AnchoredPosition = newPage.AnchoredPosition with { X = -distance };
        newGroup.Alpha = 1;
        _animationSequence = new Sequence()
            .Insert(
                0,
                oldPage.SlideTo(oldPage.AnchoredPosition with { X = distance }, _showDescriptionTime, Ease.OutCubic)
            )
            .Insert(0, newPage.SlideTo(newPage.AnchoredPosition with { X = 0 }, _showDescriptionTime, Ease.OutCubic));
        // The old page stays visible until the slide ends. Clearing the field allows the next
        // switch.
        _animationSequence.OnEnd(() =>
        {
            oldGroup.Alpha = 0;
            _animationSequence = null;
        });
    }

    public void GoToPremiumShop() => GoToShop(UIConst.SHOP_CATEGORY_PREMIUM_ID);

    public void GoToSuperPremium() => GoToShop(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
}
