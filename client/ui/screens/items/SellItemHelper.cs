namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Skins;
using Korvo.Remote;
using Korvo.UI.LocalizationCompoponents;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player choose how many of an item to sell. The popup of the item sends the request.</summary>
public sealed class SellItemHelper : Component
{
    /// <summary>
    /// The largest number on the slider. The slider's value is a float, which would skip some of the larger numbers.
    /// </summary>
    const int MaxCount = 1 << 24;

    [Authored("slider"), Optional]
    Slider _slider;

    [Authored("still")]
    Slider _disabledSlider;

    [Authored("price")]
    UniversalTextComponent _sellText;

    [Authored("count")]
    UniversalTextComponent _currentCountText;

    [Authored("fewer")]
    Button _decreaseButton;

    [Authored("more")]
    Button _increaseButton;

    [Authored("countKey")]
    string _countLabelKey;

    CacheDataController _cacheDataController;
    GameMessenger _gameMessenger;
    UIMessenger _uiMessenger;
    int _sellItemsCount;
    ItemBase _cacheItem;

    [Inject]
    void Construct(CacheDataController cacheDataController, GameMessenger gameMessenger, UIMessenger uiMessenger)
    {
        _cacheDataController = cacheDataController;
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
    }

    protected override void Created() => _slider?.Changed += OnSliderMoved;

    protected override void OnEnabled()
    {
        _gameMessenger.Subscribe<RequestToServerSignal>(OnRequest);
        // SellWarningPopupView raises this message when the player confirms the sale.
        _uiMessenger.Subscribe(TRANSMOG_DESTROY_POPUP_CONFIRM, OnConfirmed);
        ShowSelectedItem();
    }

    protected override void OnDisabled()
    {
        _gameMessenger.Unsubscribe<RequestToServerSignal>(OnRequest);
        _uiMessenger.Unsubscribe(TRANSMOG_DESTROY_POPUP_CONFIRM, OnConfirmed);
    }

    void OnConfirmed(UIMessage message) => SellItem();

    void OnRequest(RequestToServerSignal signal)
    {
        bool isSale =
            signal.RequestName
            is RemoteEventName.item_sell
                or RemoteEventName.item_sell_pack
                or RemoteEventName.currency_sell;
        if (isSale && signal.RequestState == RequestToServerSignal.RequestStates.Finished)
            ShowSelectedItem();
    }

    void ShowSelectedItem()
    {
        _cacheItem = _cacheDataController.GetData<ItemBase>(UIConst.SELECTED_ITEM_CACHE_NAME);
        if (_cacheItem != null)
            UpdateTexts();
    }

    public string GetCountString(int sellItemsCount) =>
        _countLabelKey.Translate($"<color=#321706>{FormatNumber(sellItemsCount)}</color>");

    /// <summary>Selects a single item, and shows its price.</summary>
    public void UpdateTexts()
    {
        if (_slider)
        {
            _slider.Value = 1; // the minimum, so the new maximum cannot change it
            _slider.Max = Math.Min(_cacheItem.ItemCount, MaxCount);
        }
        SetCount(1);
    }

    public void UpdateButtons()
    {
        _decreaseButton.Interactable = _sellItemsCount > 1;
        _increaseButton.Interactable = _slider.Max > _sellItemsCount;
        _slider.Object.SetActive(_cacheItem.ItemCount > 1);
        _disabledSlider.Object.SetActive(_cacheItem.ItemCount == 1);
    }

    public void DecreaseCount() => _slider.Value = _sellItemsCount - 1;

    public void IncreaseCount() => _slider.Value = _sellItemsCount + 1;

    void OnSliderMoved(float value)
    {
        if (_cacheItem != null)
            SetCount((int)value);
    }

    void SetCount(int count)
    {
        _sellItemsCount = count;
        _sellText.SetText(FormatNumber(_cacheItem.CostValue * count));
        if (!_slider)
            return;

        _currentCountText.SetText(GetCountString(count));
        UpdateButtons();
    }

    /// <summary>Sells the items. If something else would be lost with them, the player must confirm.</summary>
    public void TrySellItem()
    {
        if (_cacheItem is not ItemArtifact { IsConfirmRequired: true } artifact)
        {
            SellItem();
            return;
        }

        _cacheDataController.AddCacheData(UIConst.ITEM_ARTIFACT_TO_DESTROY, new ArtifactToTransmogData(artifact));
        _uiMessenger.Raise(SHOW_ITEM_FOR_SELL_TRANSMOG_DESTROY_POPUP_NODE);
    }

    public void SellItem()
    {
        if (_cacheItem != null)
        {
            List<string> uids = _cacheItem is ItemBaseStackable stack
                ? stack.GetIdslist(_sellItemsCount)
                : [_cacheItem.Uid];
            // The count is only used for items whose pieces have no uids of their own.
            _gameMessenger.RaiseEvent(new SellItemSignal { ItemsToSell = uids, CurrencyCount = _sellItemsCount });
        }
        GameEventMessage.SendBack(Object);
    }

    static string FormatNumber(long number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
