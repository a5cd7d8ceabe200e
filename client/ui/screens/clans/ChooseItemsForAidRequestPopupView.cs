namespace Korvo.UI.Window;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Lets the player choose how many items he gives to a member of his clan who has asked for them.</summary>
public sealed class ChooseItemsForAidRequestPopupView : ClanWindow
{
    const string ChooseItemsForAidRequests = "cache_ChooseItemsForAidRequests";

    [Authored("slider")]
    Slider _slider;

    [Authored("count")]
    UniversalTextComponent _sendText;

    [Authored("points")]
    UniversalTextComponent _gainedPointsText;

    [Authored("fewer")]
    Button _decreaseButton;

    [Authored("more")]
    Button _increaseButton;

    [Authored("send")]
    Button _sendButton;

    ChooseItemsForAidRequest _chooseData;
    int _sendItemsCount;
    CacheDataController _cacheDataController;
    AidRequestsConroller _aid;
    NotificationController _notifications;

    [Inject]
    void Construct(
        CacheDataController cacheDataController,
        AidRequestsConroller aid,
        NotificationController notifications
    )
    {
        _notifications = notifications;
        _cacheDataController = cacheDataController;
        _aid = aid;
    }

    long MaxCount => Math.Min(_chooseData.TotalAbailableItemsCount, _chooseData.RequestesItemsCount);

    protected override void Created()
    {
        base.Created();
        _slider.Changed += OnSliderMoved;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _chooseData = _cacheDataController.GetData<ChooseItemsForAidRequest>(ChooseItemsForAidRequests);
        var request = _chooseData.RequestEntity;
        request.OnUpdated += OnRequestUpdated;
        RunWhenHidden(() => request.OnUpdated -= OnRequestUpdated);

        int minCount = (int)Math.Min(MaxCount, 1); // 0 if the player has none of the items
        _sendItemsCount = minCount;
        _chooseData.AcceptedItemsCount = minCount;
        // Min and Max come first, because setting them can change the value.
        _slider.Min = minCount;
        _slider.Max = MaxCount;
        _slider.Value = minCount;
        Refresh();
    }

    public void DecreaseCount()
    {
        if (_sendItemsCount > 1)
            _slider.Value--;
        Refresh();
    }

    public void IncreaseCount()
    {
        if (_sendItemsCount < _chooseData.RequestesItemsCount)
            _slider.Value++; // The slider also respects how many items the player has.
        Refresh();
    }

    /// <summary>Sends the items. The player must confirm if he would also lose something else, such as runes.</summary>
    public void SendAidItems()
    {
        var lost = _chooseData.LostItems;
        if (lost.Count == 0)
            Send();
        else
            DialogWindow.Instance.ShowDialogYesNo(
                "message.warning",
                "aid.lost",
                Send,
                onCancel: null,
                string.Join(", ", lost.Select(GetName))
            );

        // Transmogs have no names.
        static string GetName(ItemBase item) =>
            item is ItemTransmog ? "look.shape".Translate() : item.ItemNameLocalized;
    }

    void Send()
    {
        _aid.FillAidRequest(_chooseData);
        GoBackIfOpen();
    }

    /// <summary>Called when another player has given items, so that fewer are needed, or none.</summary>
    void OnRequestUpdated()
    {
        if (_chooseData.RequestesItemsCount < 1)
        {
            _notifications.ShowToast("error_aid_complete");
            GoBackIfOpen();
            return;
        }

        _slider.Max = MaxCount;
        Refresh();
    }

    void OnSliderMoved(float value)
    {
        if (_chooseData == null)
            return;

        _sendItemsCount = (int)value;
        _chooseData.AcceptedItemsCount = _sendItemsCount;
        Refresh();
    }

    void Refresh()
    {
        _decreaseButton.Interactable = _sendItemsCount > 1;
        _increaseButton.Interactable = _slider.Max > _sendItemsCount;
        _sendButton.Interactable = _slider.Max > 0;
        _slider.Interactable = _sendButton.Interactable;
        _gainedPointsText.SetText(FormattedTextDataView.ConvertToShortDigits(_chooseData.TotalGainedHelpPoints));
        _sendText.SetText($"{_sendItemsCount}/{_chooseData.RequestesItemsCount}");
    }
}
