namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Shop.Items;

/// <summary>Shows the remaining time of a shop offer, and hides the offer when the time has run out.</summary>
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
        // The view has no data name. It always shows the offer of its list element.
        _offer = (_viewModel as SubDataViewModel)?.Object as OfferStorePurchaseItem;
        if (_offer == null)
            return;
        base.SetOutput(_offer.TimeLeft);
        UpdateVisibility(); // A hidden card has no frames, so it could not appear again with a new offer.
    }

    protected override void LateFrame()
    {
        if (_offer != null)
            UpdateVisibility();
    }

    void UpdateVisibility() => _visualParent.SetActive(CurrentTime > TimeSpan.Zero);
}
