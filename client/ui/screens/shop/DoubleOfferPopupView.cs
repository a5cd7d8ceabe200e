/*
 * Supplies a pair of offers to the purchase flow of BaseOfferPopupView, and keeps the decoration
 * turning while the popup is open. The pair must be in the cache before PrepareShow, and has one
 * common time limit.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;

/// <summary>Sells two offers side by side, decorated with a sun and a moon.</summary>
public sealed class DoubleOfferPopupView : BaseOfferPopupView
{
    const string TWEEN_GROUP_ID = "doubleOfferTweens";

    [Authored("sun")]
    RectTransform Sun;

    [Authored("sunTongues")]
    RectTransform SunTongues;

    [Authored("sunWeb")]
    RectTransform SunWeb;

    [Authored("moon")]
    RectTransform Moon;

    [Authored("moonWeb")]
    RectTransform MoonWeb;

    /// <summary>Seconds for one rotation of each part.</summary>
    float RotationSpeed = 5;
    float TonguesRotationSpeed = 10;
    float WebRotationSpeed = 10;

    DoubleOfferItem _currentOffer;

    protected override int? TimeLeft => _currentOffer?.TimeLeft;

    /// <summary>
    /// A payment result for either side closes the popup; one for an earlier pair doesn't.
    /// </summary>
    protected override bool IsShown(BasePurchaseItem offer) =>
        offer.SKU == _currentOffer?.OfferLeft?.SKU || offer.SKU == _currentOffer?.OfferRight?.SKU;

    public override void PrepareShow()
    {
        // Must come before the base call, which starts the timer from TimeLeft and would otherwise
        // use the previous pair.
        _currentOffer = _cacheDataController.GetData<DoubleOfferItem>(UIConst.SELECTED_SHOP_DOUBLE_OFFER_CACHE_NAME);
        base.PrepareShow();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Removes loops left from an earlier showing, which would turn the parts as well.
        Tween.KillAll(TWEEN_GROUP_ID);
        Turn(Sun, RotationSpeed);
        Turn(Moon, RotationSpeed);
        Turn(SunTongues, TonguesRotationSpeed);
        Turn(MoonWeb, WebRotationSpeed);
        Turn(SunWeb, WebRotationSpeed);

        static void Turn(Transform part, float seconds) =>
            part.RotateBy(new(0, 0, -360), seconds, Ease.Linear).Loop().WithId(TWEEN_GROUP_ID);
    }

    protected override void PrepareHide()
    {
        Tween.KillAll(TWEEN_GROUP_ID);
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        // The loops never end by themselves, so they must not outlive the parts they turn.
        Tween.KillAll(TWEEN_GROUP_ID);
        base.Destroyed();
    }

    public void BuyLeftOffer() => Buy(_currentOffer?.OfferLeft);

    public void BuyRightOffer() => Buy(_currentOffer?.OfferRight);
}
