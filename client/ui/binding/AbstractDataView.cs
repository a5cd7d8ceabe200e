namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>
/// Shows one value of the game's data, found by the nearest view model above it. A reactive value is followed;
/// every other one is read again when the view model updates, or when a cache entry that it comes from is written.
/// </summary>
public abstract class AbstractDataView : Component, IDataViewUpdater, ILoaderWaiter, ICacheUpdatable
{
    [Unused]
    bool _waitForLoad;
    bool _initAtAwake;

    [Authored("data")]
    protected DataObject _dataNameObject;
    protected AbstractDataViewModel _viewModel;
    CompositeDisposable _compositeDisposable = new();
    protected IDataProvider _dataProvider;
    IDisposable _waitForModel;

    [Inject]
    void Construct(IDataProvider dataProvider) => _dataProvider = dataProvider;

    /// <summary>
    /// What a template writes after "@": a data name and, if the view has ways to show it, a blank and the way.
    /// </summary>
    [Authored(BindsAttribute.Member)]
    string Binding
    {
        set
        {
            int blank = value.IndexOf(' ');
            _initAtAwake = true; // Nobody should see the object without its value.
            SetBinding(blank < 0 ? value : value[..blank], blank < 0 ? "" : value[(blank + 1)..]);
        }
    }

    protected virtual void SetBinding(string dataName, string way) => _dataNameObject = new() { Data = dataName };

    public string DataName => _dataNameObject?.Data ?? "";

    /// <summary>The value as it was found last, reactive or not.</summary>
    public object Data { get; private set; }

    /// <summary>True once the view has shown its first value.</summary>
    public SpecialReactiveProperty<bool> IsInit { get; } = new();

    public bool IsNeedWaitLoad => _waitForLoad;
    public bool IsLoaded { get; private set; }
    public event Action<ILoaderWaiter> OnLoaded;

    protected virtual bool _isNeedSubscribeToCacheUpdate => true;

    protected override void Created()
    {
        _viewModel = Object.GetUp<AbstractDataViewModel>();
        if (_initAtAwake)
            InitViewModel();
    }

    protected override void Started()
    {
        if (!_initAtAwake)
            InitViewModel();
    }

    protected virtual void InitViewModel()
    {
        if (!_viewModel)
            return;
        _viewModel.AddOnUpdate(DataName, ViewModelUpdated);
        if (_viewModel.IsInited.Value)
        {
            FirstUpdate();
            FollowCache(true);
        }
        else
        {
            _waitForModel = _viewModel.IsInited.OnlySubscribe(ModelIsReady);
        }
    }

    void ModelIsReady(bool _)
    {
        _waitForModel?.Dispose();
        FollowCache(true);
        FirstUpdate();
    }

    void FirstUpdate()
    {
        // A value that cannot be shown now may be followed by one that can.
        Faults.Guard(UpdateData, $"{GetType().Name} of \"{Name}\" cannot show \"{DataName}\"");
        IsInit.Value = true;
    }

    void FollowCache(bool on)
    {
        if (!_viewModel.IsUpdateEnabled || !_isNeedSubscribeToCacheUpdate)
            return;
        if (on)
            _viewModel.AddOnCacheUpdate(GetUsedDataNames(), OnCacheUpdated);
        else
            _viewModel.RemoveCacheUpdate(GetUsedDataNames(), OnCacheUpdated);
    }

    protected virtual void OnCacheUpdated(string cacheName, object cacheObject)
    {
        // The same write may just have taken this view's element out of its list.
        if (IsAlive && _viewModel.IsDataViewModelActivated)
            UpdateData();
    }

    protected override void Destroyed()
    {
        _waitForModel?.Dispose();
        if (_viewModel is not null) // Even one that dies together with this view still holds its subscriptions.
        {
            _viewModel.RemoveOnUpdate(DataName, ViewModelUpdated);
            FollowCache(false);
        }
        _compositeDisposable.Dispose();
    }

    protected void ViewModelUpdated() => UpdateData();

    protected virtual void UpdateData()
    {
        Data = _viewModel.GetData(DataName);
        SetData(Data);
    }

    /// <summary>Shows a value in place of the one before.</summary>
    public void SetData(object data)
    {
        Renew(ref _compositeDisposable);
        SubscribeIfPossible(data, SetOutput, _compositeDisposable);
    }

    /// <summary>Null stands for a value that is not there.</summary>
    protected abstract void SetOutput(object obj);

    protected override void OnEnabled() { }

    [Unused]
    public virtual void UpdateContextField() { }

    [Unused]
    protected virtual bool IsDataFieldCanBeEmpty() => false;

    public virtual List<string> GetUsedDataNames() => [DataName];

    protected object GetData(string dataName) => _viewModel ? _viewModel.GetData(dataName) : null;

    /// <summary>
    /// Called when the picture or the list is there, or never will be: a window that waits shows itself then.
    /// </summary>
    protected void LoadComplete(ILoaderWaiter waiter)
    {
        if (!_waitForLoad || IsLoaded)
            return;
        IsLoaded = true;
        OnLoaded?.Invoke(waiter);
    }

    protected static void SubscribeIfPossible(object data, Action<object> action, CompositeDisposable disposables) =>
        DataSubscriptions.Subscribe(data, action, disposables);

    protected static void OnlySubscribeIfPossible(
        object data,
        Action<object> action,
        CompositeDisposable disposables
    ) => DataSubscriptions.OnlySubscribe(data, action, disposables);

    protected static object GetObjectValue(object data) => DataSubscriptions.ValueOf(data);

    protected static string GetStringFromData(object data) =>
        DataSubscriptions.TextOf(data, CultureInfo.InvariantCulture);

    /// <summary>Ends the subscriptions of the last value and makes room for those of the next.</summary>
    protected static void Renew(ref CompositeDisposable disposables)
    {
        disposables.Dispose();
        disposables = new();
    }
}
