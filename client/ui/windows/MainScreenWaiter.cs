namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The queue for everything that waits until the player is on the main screen and nothing else is open. One element
/// runs at a time, until it reports that it is done.
/// </summary>
public sealed class MainScreenWaiter : ILateTickable, IDisposable
{
    const string TOWN_SCREEN_NODE = "TownScreenNode";

    readonly UIMessenger _uiMessenger;
    readonly List<MainScreenWaiterElement> _waiters = [];
    MainScreenWaiterElement _currentWaiter;

    /// <summary>The side menu of the town; null until the town has been loaded.</summary>
    SideMenuView _sideMenuView;
    IDisposable _waitForFree;

    /// <summary>Whether an element of the queue is running. Says nothing about the windows that are open.</summary>
    bool _isMainScreenBusy;
    string _lastOpenNode = "";

    /// <summary>
    /// The first frame after a transition in which the main screen can be free. In the frame before, the window that
    /// has just closed may still open another one.
    /// </summary>
    int _idleFromFrame;

    public MainScreenWaiter(UIMessenger uiMessenger)
    {
        _uiMessenger = uiMessenger;
        _uiMessenger.Subscribe<SideMenuCreatedSignal>(SIDE_MENU_CREATED, OnSideMenuCreated);
        _uiMessenger.Subscribe<SideMenuRemovedSignal>(SIDE_MENU_REMOVED, OnSideMenuRemoved);
        _uiMessenger.Subscribe(WAITER_POPUP_SCREEN_CLOSED, FreeWaiter);
        _uiMessenger.Subscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        Channel.AddHandler<EnterNodeMessage>(OnEnterNode);
        Channel.AddHandler<HideNodeViews>(OnViewsHide);
    }

    public void Dispose()
    {
        _uiMessenger.Unsubscribe<SideMenuCreatedSignal>(SIDE_MENU_CREATED, OnSideMenuCreated);
        _uiMessenger.Unsubscribe<SideMenuRemovedSignal>(SIDE_MENU_REMOVED, OnSideMenuRemoved);
        _uiMessenger.Unsubscribe(WAITER_POPUP_SCREEN_CLOSED, FreeWaiter);
        _uiMessenger.Unsubscribe(ON_COMPLETE_NODE_TRANSITION, OnTransitionEnded);
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);
        Channel.RemoveHandler<HideNodeViews>(OnViewsHide);
    }

    /// <summary>
    /// True if the main screen is shown, no element of the queue is running, and the screen is not covered by the side
    /// menu or by a window that is still closing.
    /// </summary>
    public bool IsMainScreenFree =>
        _lastOpenNode == TOWN_SCREEN_NODE
        && Clock.FrameCount >= _idleFromFrame
        && !_isMainScreenBusy
        && (!_sideMenuView || !_sideMenuView.IsMenuOpen);

    void OnSideMenuCreated(SideMenuCreatedSignal signal) => _sideMenuView = signal.SideMenuView;

    void OnSideMenuRemoved(SideMenuRemovedSignal signal) => _sideMenuView = null;

    void OnEnterNode(EnterNodeMessage message) => _lastOpenNode = message.isStarted ? "" : message.Node.Name;

    void OnViewsHide(HideNodeViews message)
    {
        if (message.IsStarted)
            _idleFromFrame = int.MaxValue;
    }

    void OnTransitionEnded(UIMessage message) => _idleFromFrame = Clock.FrameCount + 1;

    void FreeWaiter(UIMessage message) => _currentWaiter?.Free();

    /// <summary>
    /// Adds an element to the queue. It never runs before the end of the frame. Elements with a lower order run first.
    /// </summary>
    /// <param name="order">One of <see cref="MainScreenOrder"/>.</param>
    /// <param name="onScreenOpen">
    /// Runs the element. It must lead to a call of <see cref="MainScreenWaiterElement.Free"/> in any case, or the queue
    /// stops.
    /// </param>
    /// <param name="isNeedAutoRemove">
    /// Whether the element runs only once. Otherwise it runs each time the main screen is free, and the elements behind
    /// it wait until <see cref="RemoveWaiter(MainScreenWaiterElement)"/> is called.
    /// </param>
    public MainScreenWaiterElement AddWaitElement(
        int order,
        Action<MainScreenWaiterElement> onScreenOpen,
        bool isNeedAutoRemove
    ) => AddWaitElement(order, waiterId: null, onScreenOpen, isNeedAutoRemove);

    /// <param name="waiterId">For callers that remove the element by its id instead of storing it.</param>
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

    /// <summary>
    /// Removes the first element in the queue with this id. One that runs only once has left the queue when it starts.
    /// </summary>
    public void RemoveWaiter(string waiterId)
    {
        if (_waiters.Find(w => w.WaiterId == waiterId) is { } waiter)
            RemoveWaiter(waiter);
    }

    public void LateTick()
    {
        bool isTownLoaded = _sideMenuView;
        if (!isTownLoaded || !IsMainScreenFree || _waiters.Count == 0)
            return;

        _currentWaiter = _waiters[0];
        if (_currentWaiter.IsNeedAutoRemove)
            _waiters.RemoveAt(0);
        _currentWaiter.IsFree.Value = false; // It is still true if the element has run before.
        _waitForFree = _currentWaiter.IsFree.OnlySubscribe(OnFree);
        _isMainScreenBusy = true;
        try
        {
            _currentWaiter.OnMainScreenOpen(_currentWaiter);
        }
        catch (Exception e)
        {
            Faults.Report(e, "A callback that waited for the main screen failed");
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

    /// <summary>An element of the queue, also called a waiter.</summary>
    public sealed class MainScreenWaiterElement
    {
        public int Order;
        public bool IsNeedAutoRemove;
        public string WaiterId;
        public Action<MainScreenWaiterElement> OnMainScreenOpen;

        /// <summary>Whether this element is done. Says nothing about the main screen.</summary>
        public SpecialReactiveProperty<bool> IsFree { get; } = new(false);

        /// <summary>Reports that this element is done, so that the next one can run.</summary>
        public void Free() => IsFree.Value = true;
    }
}
