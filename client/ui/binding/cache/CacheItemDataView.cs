namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Component of the button of a list element. A click stores the element's object in the UI cache, and then raises a
/// message, which usually opens the next screen. With a data name, it stores the value of this name instead, unless
/// that is null.
/// </summary>
/// <remarks>
/// The list in the template names the cache entry. For example, a click on an element of a list with the attribute
/// <c>cache="cache_SelectedMail"</c> stores the element's mail there.
/// </remarks>
public class CacheItemDataView : AbstractDataView
{
    /// <summary>
    /// The first part of the key under which the view is notified of updates. The second part is <see cref="_id"/>. Most
    /// of these views have no data name that could be the key.
    /// </summary>
    public const string EVENT_NAME = "CacheItem";

    static int _idGenerator;
    int _id;

    [Authored("then"), RefersTo(RefersToAttribute.Message)]
    string _raiseGameEventAfterPush;

    /// <summary>Whether a click on the button is handled here. So far, this is always the case.</summary>
    bool _isButtonAutoSubscription = true;
    Button _button;
    protected CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;

    /// <summary>The value of the data name; null without one.</summary>
    object _notRootObject;

    [Inject]
    void ConstructCacheItem(CacheDataController cacheDataController, UIMessenger uiMessenger)
    {
        _cacheDataController = cacheDataController;
        _uiMessenger = uiMessenger;
    }

    protected SubDataViewModel _subDataVM => _viewModel as SubDataViewModel;
    protected override bool _isNeedSubscribeToCacheUpdate => false;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    /// <summary>If false, the view has no value to read, and always stores the element's object.</summary>
    bool HasDataName => DataName != "";

    /// <summary>
    /// The cache entry for the selected element. The view model of a list element ignores the data name, and returns the
    /// entry that belongs to the whole list.
    /// </summary>
    protected virtual string CacheName => _viewModel ? _viewModel.GetCacheName(DataName) : null;

    protected override void Created()
    {
        base.Created();
        _button = GetComponent<Button>();
        if (_button && _isButtonAutoSubscription)
            _button.Clicked += OnClicked;

        _id = _idGenerator++;
        _viewModel.OrNull()?.AddOnUpdate(EVENT_NAME + _id, ViewModelUpdated);
        IsInit.Value = true;
    }

    protected override void InitViewModel()
    {
        if (HasDataName)
            base.InitViewModel();
    }

    protected override void UpdateData()
    {
        if (HasDataName)
            base.UpdateData();
    }

    protected override void SetOutput(object obj)
    {
        if (HasDataName)
            _notRootObject = obj;
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        if (_isButtonAutoSubscription)
            _button?.Clicked -= OnClicked;
        _viewModel?.RemoveOnUpdate(EVENT_NAME + _id, ViewModelUpdated);
    }

    protected override void OnCacheUpdated(string cacheName, object cacheObject) { }

    void OnClicked() => PushToCacheAndSendEvent();

    [Unused]
    public void OnButtonClick(SceneObject obj) => PushToCacheAndSendEvent();

    public void PushToCacheAndSendEvent()
    {
        PushToCache();
        if (!string.IsNullOrEmpty(_raiseGameEventAfterPush))
            _uiMessenger.Raise(_raiseGameEventAfterPush);
    }

    public virtual void PushToCache() => UpdateCache(CacheName, _notRootObject ?? _subDataVM?.Object);

    protected virtual void UpdateCache(string cacheName, object newObjectData)
    {
        if (!string.IsNullOrEmpty(cacheName))
            _cacheDataController.AddCacheData(cacheName, newObjectData);
    }

    public void SetGameEvent(string newEventData) => _raiseGameEventAfterPush = newEventData;
}
