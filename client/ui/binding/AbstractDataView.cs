namespace Korvo.UI;

using System.Globalization;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>
/// Base class of the views that show one value of the game's data. The nearest view model above the view provides the
/// value. If the value is reactive, the view updates after each change. Any other value is read again when the view
/// model updates, or when the cache entry behind it is written.
/// </summary>
public abstract class AbstractDataView : Component, IDataViewUpdater, ILoaderWaiter, ICacheUpdatable
{
    [Unused]
    bool _waitForLoad;

    /// <summary>
    /// Whether the view reads its value as soon as it is created. Otherwise it waits until all components are created.
    /// </summary>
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
    /// What a template writes after "@": the data name and, for some views, a space and an option such as a format.
    /// </summary>
    [Authored(BindsAttribute.BindingMember)]
    string Binding
    {
        set
        {
            int blank = value.IndexOf(' ');
            _initAtAwake = true; // Otherwise the object would be drawn once without its value.
            SetBinding(blank < 0 ? value : value[..blank], blank < 0 ? "" : value[(blank + 1)..]);
        }
    }

    protected virtual void SetBinding(string dataName, string option) => _dataNameObject = new() { Data = dataName };

    public string DataName => _dataNameObject?.Data ?? "";

    /// <summary>
    /// The value that the view model returned last. For a reactive value, this is the property itself.
    /// </summary>
    public object Data { get; private set; }

    /// <summary>True once the view has shown its first value.</summary>
    public SpecialReactiveProperty<bool> IsInit { get; } = new();

    public bool IsNeedWaitLoad => _waitForLoad;
    public bool IsLoaded { get; private set; }
    public event Action<ILoaderWaiter> OnLoaded;

    protected virtual bool _isNeedSubscribeToCacheUpdate => true;

    protected override void Created()
    {
        _viewModel = Object.GetComponentInParent<AbstractDataViewModel>();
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
            SetCacheSubscription(isSubscribed: true);
        }
        else
        {
            _waitForModel = _viewModel.IsInited.OnlySubscribe(OnViewModelReady);
        }
    }

    void OnViewModelReady(bool _)
    {
        _waitForModel?.Dispose();
        SetCacheSubscription(isSubscribed: true);
        FirstUpdate();
    }

    void FirstUpdate()
    {
        // An exception here must not stop the view: it may still be able to show the next value.
        Faults.RunSafely(UpdateData, $"{GetType().Name} of \"{Name}\" cannot show \"{DataName}\"");
        IsInit.Value = true;
    }

    void SetCacheSubscription(bool isSubscribed)
    {
        if (!_viewModel.IsUpdateEnabled || !_isNeedSubscribeToCacheUpdate)
            return;
        if (isSubscribed)
            _viewModel.AddOnCacheUpdate(GetUsedDataNames(), OnCacheUpdated);
        else
            _viewModel.RemoveCacheUpdate(GetUsedDataNames(), OnCacheUpdated);
    }

    protected virtual void OnCacheUpdated(string cacheName, object cacheObject)
    {
        // Skips the update if the same write has removed this view's element from its list.
        if (IsAlive && _viewModel.IsDataViewModelActivated)
            UpdateData();
    }

    protected override void Destroyed()
    {
        _waitForModel?.Dispose();
        if (_viewModel is not null) // No check for IsAlive: a destroyed view model still holds the subscriptions.
        {
            _viewModel.RemoveOnUpdate(DataName, ViewModelUpdated);
            SetCacheSubscription(isSubscribed: false);
        }
        _compositeDisposable.Dispose();
    }

    protected void ViewModelUpdated() => UpdateData();

    protected virtual void UpdateData()
    {
        Data = _viewModel.GetData(DataName);
        SetData(Data);
    }

    /// <summary>
    /// Shows this value instead of the previous one. If it is reactive, also shows its later changes.
    /// <see cref="Data"/> stays the same.
    /// </summary>
    public void SetData(object data)
    {
        ResetSubscriptions(ref _compositeDisposable);
        SubscribeIfPossible(data, SetOutput, _compositeDisposable);
    }

    /// <summary>Shows the current value; null if there is none.</summary>
    protected abstract void SetOutput(object obj);

    [Unused]
    public virtual void UpdateContextField() { }

    [Unused]
    protected virtual bool IsDataFieldCanBeEmpty() => false;

    public virtual List<string> GetUsedDataNames() => [DataName];

    protected object GetData(string dataName) => _viewModel ? _viewModel.GetData(dataName) : null;

    /// <summary>
    /// If the window waits for this view, reports that the image or the list has loaded, or that loading has failed.
    /// </summary>
    protected void LoadComplete(ILoaderWaiter waiter)
    {
        if (!_waitForLoad || IsLoaded)
            return;
        IsLoaded = true;
        OnLoaded?.Invoke(waiter);
    }

    /// <summary>
    /// Runs the action for the value and, if it is reactive, for each later value until the subscription ends.
    /// </summary>
    protected static void SubscribeIfPossible(object data, Action<object> action, CompositeDisposable disposables) =>
        DataSubscriptions.Subscribe(data, action, disposables);

    /// <summary>Like <see cref="SubscribeIfPossible"/>, but without a call for the current value.</summary>
    protected static void OnlySubscribeIfPossible(
        object data,
        Action<object> action,
        CompositeDisposable disposables
    ) => DataSubscriptions.OnlySubscribe(data, action, disposables);

    protected static object GetObjectValue(object data) => DataSubscriptions.GetValue(data);

    protected static string GetStringFromData(object data) =>
        DataSubscriptions.GetText(data, CultureInfo.InvariantCulture);

    /// <summary>
    /// Ends the subscriptions of the previous value, and creates an empty container for those of the next.
    /// </summary>
    protected static void ResetSubscriptions(ref CompositeDisposable disposables)
    {
        disposables.Dispose();
        disposables = new();
    }
}
