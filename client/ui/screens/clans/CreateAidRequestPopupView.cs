/*
 * Loads the cached request when the popup opens and keeps its item count in step with the slider.
 * The two buttons only move the slider; its Changed event writes the count into _chooseData, and
 * Refresh redraws texts and buttons from there. PrepareShow must run before the buttons are used,
 * since it supplies _chooseData. Credit updates recompute the maximum while the popup is open.
 */
namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Lets the player choose how many of an item he asks his clan for. His credits limit the number.</summary>
public sealed class CreateAidRequestPopupView : ClanWindow
{
    const string CreateAidRequestData = "cache_CreateAidRequestData";

    [Authored("slider")]
    Slider _slider;

    [Authored("count")]
    UniversalTextComponent _itemCountText;

    [Authored("credits")]
    UniversalTextComponent _creditsText;

    [Authored("fewer")]
    Button _decreaseButton;

    [Authored("more")]
    Button _increaseButton;

    CreateAidRequestData _chooseData;
    CacheDataController _cacheDataController;
    AidRequestsConroller _aid;

    [Inject]
    void Construct(CacheDataController cacheDataController, AidRequestsConroller aid)
    {
        _cacheDataController = cacheDataController;
        _aid = aid;
    }

    /// <summary>
    /// Integer division drops the rest: 250 credits at 100 per item allow 2 items. A cost of 0
    /// gives 0 instead of a division by zero.
    /// </summary>
    long MaxCount => _chooseData.CostPerItem == 0 ? 0 : _chooseData.AvailableCreditsCount / _chooseData.CostPerItem;

    protected override void Created()
    {
        base.Created();
        _slider.Changed += OnSliderMoved;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _chooseData = _cacheDataController.GetData<CreateAidRequestData>(CreateAidRequestData);
        _slider.Value = 1; // the minimum, so the new maximum cannot change it
        _slider.Max = MaxCount;
        Refresh();

        _aid.OnRequestsDataUpdated += OnCreditsUpdated;
        // The controller is injected and used again at the next showing, so without this each
        // showing would add another handler.
        RunWhenHidden(() => _aid.OnRequestsDataUpdated -= OnCreditsUpdated);
    }

    public void DecreaseCount()
    {
        if (_chooseData.RequestItemsCount > 1)
            _slider.Value--;
        Refresh();
    }

    public void IncreaseCount()
    {
        if (_chooseData.RequestItemsCount < MaxCount)
            _slider.Value++;
        Refresh();
    }

    public void CreateAidRequest()
    {
        // Builds one stack from the item's type, id and chosen count, then leaves without waiting
        // for a reply.
        var item = _chooseData.TargetItem;
        var requestedItems = item.ItemType.Of(item.ItemId, _chooseData.RequestItemsCount);
        _aid.AddAidRequest(requestedItems);
        GameEventMessage.SendBack(Object);
    }

    /// <summary>Updates the slider's maximum, because the player gets new credits every day.</summary>
    void OnCreditsUpdated()
    {
        _slider.Max = MaxCount;
        Refresh();
    }

    void OnSliderMoved(float value)
    {
        // Created subscribes before PrepareShow has loaded the data, so the slider can report a
        // change while there is no request to write to.
        if (_chooseData == null)
            return;

        // The cast cuts off fractions, so 2.9 counts as 2.
        _chooseData.RequestItemsCount = (long)value;
        Refresh();
    }

    void Refresh()
    {
        _itemCountText.SetText($"{_chooseData.RequestItemsCount}");
        _creditsText.SetText($"{Shorten(_chooseData.TotalCost)}/{Shorten(_chooseData.AvailableCreditsCount)}");
        _decreaseButton.Interactable = _chooseData.RequestItemsCount > 1;
        _increaseButton.Interactable = _chooseData.RequestItemsCount < MaxCount;

        static string Shorten(long number) => FormattedTextDataView.ConvertToShortDigits(number);
    }
}
