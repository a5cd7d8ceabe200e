namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Shop.Items;

/// <summary>Counts the time of the offer whose element it stands in, and hides that when it has run out.</summary>
public sealed class ShopOfferRemainingDateTimeView : DateTimeDataView
{
    [Authored("hides")]
    SceneObject _visualParent;
    OfferStorePurchaseItem _offer;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        base.Created();
        _viewModel.AddOnUpdate("OfferRemainingDateTimeView", UpdateData);
    }

    protected override void Destroyed()
    {
        _viewModel?.RemoveOnUpdate("OfferRemainingDateTimeView", UpdateData);
        base.Destroyed();
    }

    protected override void UpdateData() => SetOutput(null);

    protected override void SetOutput(object obj)
    {
        _offer = (_viewModel as SubDataViewModel)?.Object as OfferStorePurchaseItem;
        if (_offer == null)
            return;
        base.SetOutput(_offer.TimeLeft);
        LateFrame(); // A hidden card has no frames, but may be given the next offer.
    }

    protected override void LateFrame()
    {
        if (_offer != null)
            _visualParent.SetActive(Remaining > TimeSpan.Zero);
    }
}
