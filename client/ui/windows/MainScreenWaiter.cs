namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The queue of all that wants to be shown when the player is back on the main screen with nothing else open:
/// one at a time, each until it says that it is done.
/// </summary>
public sealed class MainScreenWaiter : ILateTickable, IDisposable
{
    const string TOWN_SCREEN_NODE = "TownScreenNode";
    const string SideMenuCreated = "SideMenuCreated";
    const string SideMenuRemoved = "SideMenuRemoved";
    const string WaiterPopupScreenClosed = "WaiterPopupScreenClosed";

    readonly UIMessenger _uiMessenger;
    readonly List<MainScreenWaiterElement> _waiters = [];
    MainScreenWaiterElement _currentWaiter;
    SideMenuView _sideMenuView;
    IDisposable _waitForFree;
    bool _isMainScreenBusy;
    string _lastOpenNode = "";

    /// <summary>
    /// The first frame in which no window hides any more. In the one before, what has just closed may lead on.
    /// </summary>
    int _restsFrom;

    public MainScreenWaiter(UIMessenger uiMessenger)
    {
        _uiMessenger = uiMessenger;
        _uiMessenger.Subscribe<SideMenuCreatedSignal>(SideMenuCreated, OnSideMenuCreated);
        _uiMessenger.Subscribe<SideMenuRemovedSignal>(SideMenuRemoved, OnSideMenuRemoved);
        _uiMessenger.Subscribe(WaiterPopupScreenClosed, FreeWaiter);
        _uiMessenger.Subscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        Channel.Add<EnterNodeMessage>(OnEnterNode);
        Channel.Add<HideNodeViews>(OnViewsHide);
    }

    public void Dispose()
    {
        _uiMessenger.Unsubscribe<SideMenuCreatedSignal>(SideMenuCreated, OnSideMenuCreated);
        _uiMessenger.Unsubscribe<SideMenuRemovedSignal>(SideMenuRemoved, OnSideMenuRemoved);
        _uiMessenger.Unsubscribe(WaiterPopupScreenClosed, FreeWaiter);
        _uiMessenger.Unsubscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        Channel.Remove<EnterNodeMessage>(OnEnterNode);
        Channel.Remove<HideNodeViews>(OnViewsHide);
    }

    /// <summary>
    /// The main screen is shown, nothing of the queue runs, and neither the side menu nor a window that still hides
    /// covers it.
    /// </summary>
    public bool IsMainScreenFree =>
        _lastOpenNode == TOWN_SCREEN_NODE
        && Clock.Frame >= _restsFrom
        && !_isMainScreenBusy
        && (!_sideMenuView || !_sideMenuView.IsMenuOpen);

    void OnSideMenuCreated(SideMenuCreatedSignal signal) => _sideMenuView = signal.SideMenuView;

    void OnSideMenuRemoved(SideMenuRemovedSignal signal) => _sideMenuView = null;

    void OnEnterNode(EnterNodeMessage message) => _lastOpenNode = message.isStarted ? "" : message.Node.Name;

    void OnViewsHide(HideNodeViews message)
    {
        if (message.IsStarted)
            _restsFrom = int.MaxValue;
    }

    void OnTransitionEnded(UIMessage message) => _restsFrom = Clock.Frame + 1;

    void FreeWaiter(UIMessage message) => _currentWaiter?.Free();

    /// <summary>
    /// Elements of a smaller order run first. One that is not removed by itself runs again each time the main screen is
    /// free.
    /// </summary>
    /// <param name="order">One of <see cref="MainScreenOrder"/>.</param>
    public MainScreenWaiterElement AddWaitElement(
        int order,
        Action<MainScreenWaiterElement> onScreenOpen,
        bool isNeedAutoRemove
    ) => AddWaitElement(order, null, onScreenOpen, isNeedAutoRemove);

    public MainScreenWaiterElement AddWaitElement(
        int order,
        string waiterId,
        Action<MainScreenWaiterElement> onScreenOpen,
        bool isNeedAutoRemove
    )
    {
        var waiter = new MainScreenWaiterElement
        {
            Order = order,
            WaiterId = waiterId,
            OnMainScreenOpen = onScreenOpen,
            IsNeedAutoRemove = isNeedAutoRemove,
        };
        int place = _waiters.FindIndex(w => w.Order > order);
        _waiters.Insert(place < 0 ? _waiters.Count : place, waiter);
        return waiter;
    }

    public void RemoveWaiter(MainScreenWaiterElement waiter)
    {
        waiter.Free();
        _waiters.Remove(waiter);
    }

    public void RemoveWaiter(string waiterId)
    {
        if (_waiters.Find(w => w.WaiterId == waiterId) is { } waiter)
            RemoveWaiter(waiter);
    }

    public void LateTick()
    {
        // Until there is a side menu, the main screen is not complete.
        if (!IsMainScreenFree || _waiters.Count == 0 || !_sideMenuView)
            return;
        _currentWaiter = _waiters[0];
        if (_currentWaiter.IsNeedAutoRemove)
            _waiters.RemoveAt(0);
        // It may have been freed before, or have run before; only a change from now on counts.
        _currentWaiter.IsFree.Value = false;
        _waitForFree = _currentWaiter.IsFree.OnlySubscribe(OnFree);
        _isMainScreenBusy = true;
        try
        {
            _currentWaiter.OnMainScreenOpen(_currentWaiter);
        }
        catch (Exception e)
        {
            Faults.Report(e, "Something that waited for the main screen failed");
            _currentWaiter.Free();
        }
    }

    void OnFree(bool isFree)
    {
        if (!isFree)
            return;
        _isMainScreenBusy = false;
        _waitForFree?.Dispose();
    }

    /// <summary>One of the waiting actions.</summary>
    public sealed class MainScreenWaiterElement
    {
        public int Order;
        public bool IsNeedAutoRemove;
        public string WaiterId;
        public Action<MainScreenWaiterElement> OnMainScreenOpen;

        public SpecialReactiveProperty<bool> IsFree { get; } = new(false);

        /// <summary>Says that this element is done, so that the next may run.</summary>
        public void Free() => IsFree.Value = true;
    }
}
