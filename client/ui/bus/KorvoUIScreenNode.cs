namespace Korvo.UI;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// A screen: its windows, which are called views here, and how they replace those of the previous screen. The other
/// part of this class hides them again.
/// </summary>
public partial class KorvoUIScreenNode : KorvoUINode
{
    // The messages of a transition from a screen A to a screen B:
    // 1. B sends CreateViewEvent for each of its views. ViewCreator loads the missing ones.
    // 2. B sends EnterNodeMessage. ViewCreator blocks all taps. A sends PrepareHideViewMessage for each of its views,
    //    and HideNodeViews. Then it hides them. If B covers the whole window, it only hides those marked "early:".
    // 3. B sends its own events and PrepareShowViewMessage for each of its views, and shows them.
    // 4. When all views of B are visible, B sends EnterNodeMessage again. If B covers the whole window, A now hides the
    //    rest of its views.
    // 5. When all these views of A are hidden, A sends HideNodeViews again. This can also happen before step 4.
    // 6. After both, ViewCreator allows taps again and sends TransitionEnded.

    /// <summary>Raised by <see cref="ViewCreator"/>, also for templates.</summary>
    const string TransitionEnded = "NodeTransitionEnded";

    /// <summary>How many seconds a screen waits for its windows to appear, or for the old ones to hide.</summary>
    public const float Timeout = 10;
    const int TimeoutSteps = 4;

    [Authored("views")]
    List<ViewRef> m_usedViews = [];

    [Authored("events"), RefersTo(RefersToAttribute.Message)]
    List<string> m_gameEvents = [];

    [Authored("covers")]
    bool m_hideMainCamera;

    [Authored("sounds")]
    CitySoundsStatus m_citySoundsStatus = CitySoundsStatus.Mute;

    [Authored("side-bar")]
    bool m_showSideBarButton;

    [Authored("arrow")]
    bool m_replaceCrossWithArrow;

    [Authored("dark-cross")]
    bool m_useDarkCrossIcon;

    [Authored("switch-scene")]
    bool m_isNeedSwitchActiveScene;

    [Authored("scene")]
    string m_sceneNameOnEnter;

    [Authored("scene-after")]
    string m_sceneNameOnExit;

    [Authored("traffic")]
    bool m_moveCityTraffic;

    [Authored("notices")]
    Notices m_notices;

    /// <summary>The views that are not visible yet.</summary>
    readonly List<string> waitingViews = [];
    bool isListenerAdded;

    /// <summary>Whether the second EnterNodeMessage has been sent since the last entry.</summary>
    bool _isEnterNodeSended;

    /// <summary>The screen or popup that the player came from. See OnEnter for popups.</summary>
    KorvoUIScreenNode _lastNode;
    IDisposable _timeout;

    public List<ViewRef> UsedViews => m_usedViews;

    [Unused]
    public List<string> GameEvents => m_gameEvents;

    /// <summary>
    /// True if this screen covers the whole window. The world behind it is then not drawn, and the previous screen
    /// stays visible until this one is complete.
    /// </summary>
    public bool IsNeedHideMainCamera => m_hideMainCamera;
    public CitySoundsStatus CitySoundsStatus => m_citySoundsStatus;
    public bool ShowSideBarButton => m_showSideBarButton;
    public bool ReplaceCrossWithArrow => m_replaceCrossWithArrow;
    public bool UseDarkCrossIcon => m_useDarkCrossIcon;
    public bool IsNeedSwitchActiveScene => m_isNeedSwitchActiveScene;
    public string SceneNameOnEnter => m_sceneNameOnEnter;
    public string SceneNameOnExit => m_sceneNameOnExit;
    public bool IsNeedMoveCityTraffic => m_moveCityTraffic;
    public Notices Notices => m_notices;
    public KorvoUIScreenNode LastNode => _lastNode;

    protected override bool CompletesLater => true;
    protected override bool IsKeptInHistory => true;

    public override void Activate(NavGraph portalGraph)
    {
        base.Activate(portalGraph);
        AddListeners();
    }

    void AddListeners()
    {
        if (isListenerAdded)
            return;
        isListenerAdded = true;
        Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.AddHandler<ViewShowMessage>(OnViewShowMessageReceive);
        Channel.AddHandler<ViewHideMessage>(OnViewHideMessageReceive);
        Channel.AddHandler<ViewFailedMessage>(OnViewFailed);
        Channel.AddHandler<ViewDoneMessage>(OnViewDone);
        Channel.AddHandler<GameEventMessage>(OnNodeTransitionEnd);
    }

    public override void Deactivate()
    {
        base.Deactivate();
        isListenerAdded = false;
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.RemoveHandler<ViewShowMessage>(OnViewShowMessageReceive);
        Channel.RemoveHandler<ViewHideMessage>(OnViewHideMessageReceive);
        Channel.RemoveHandler<ViewFailedMessage>(OnViewFailed);
        Channel.RemoveHandler<ViewDoneMessage>(OnViewDone);
        Channel.RemoveHandler<GameEventMessage>(OnNodeTransitionEnd);
        _timeout?.Dispose();
        StopHiding();
    }

    public override void CopyNode(Node from)
    {
        base.CopyNode(from);
        if (from is not KorvoUIScreenNode other)
            return;
        m_usedViews = [.. other.m_usedViews];
        m_gameEvents = [.. other.m_gameEvents];
        m_hideMainCamera = other.m_hideMainCamera;
        m_citySoundsStatus = other.m_citySoundsStatus;
        m_showSideBarButton = other.m_showSideBarButton;
        m_replaceCrossWithArrow = other.m_replaceCrossWithArrow;
        m_useDarkCrossIcon = other.m_useDarkCrossIcon;
        m_isNeedSwitchActiveScene = other.m_isNeedSwitchActiveScene;
        m_sceneNameOnEnter = other.m_sceneNameOnEnter;
        m_sceneNameOnExit = other.m_sceneNameOnExit;
        m_moveCityTraffic = other.m_moveCityTraffic;
        m_notices = other.m_notices;
    }

    // ---- entering ----

    public override void OnEnter(Node previousActiveNode, Connection connection)
    {
        base.OnEnter(previousActiveNode, connection);
        VantorLog.PrecreatedLogs.SendEnterNodeLog(Name, previousActiveNode?.Name);

        var previous = GetPreviousNode(previousActiveNode) as KorvoUIScreenNode; // Skips portals.

        // While the player moves between popups, each of them keeps the node that it was first opened from.
        bool isBetweenPopups = previous is KorvoUIPopupNode && this is KorvoUIPopupNode;
        if (!isBetweenPopups || _lastNode == null)
            _lastNode = previous;

        var missing = CreateViews(m_usedViews);
        bool isReturn = previous != null && connection == null; // Only the way back has no connection.
        Channel.Send(new EnterNodeMessage(isStarted: true, _lastNode, this) { IsReturn = isReturn });
        foreach (string name in m_gameEvents)
            GameEventMessage.SendEvent(name);

        isEntered = true;
        LimitWaitForViews();
        PreShowViews(m_usedViews);
        ShowNodeViews(m_usedViews, missing);
    }

    public override void OnExit(Node nextActiveNode, Connection connection)
    {
        base.OnExit(nextActiveNode, connection);
        waitingViews.Clear(); // a window that finishes loading after this belongs to no screen
    }

    protected virtual void PreShowViews(List<ViewRef> views)
    {
        foreach (var view in views)
            Channel.Send(new PrepareShowViewMessage(view.Name));
    }

    void ShowNodeViews(List<ViewRef> views, List<string> missing)
    {
        waitingViews.Clear();
        _isEnterNodeSended = false;
        foreach (var view in views)
        {
            bool isVisible = View.Find(view.Category, view.Name) is { IsVisible: true };
            if (!isVisible && !missing.Contains(view.Name))
                waitingViews.Add(view.Name);
        }

        foreach (var view in views)
            View.RequestShow(view.Name);

        // If the last window has appeared at once, OnViewShowMessageReceive has already called AllViewShowed.
        if (waitingViews.Count == 0 && !_isEnterNodeSended)
            AllViewShowed();
    }

    void OnViewShowMessageReceive(ViewShowMessage message)
    {
        string name = message.View.ViewName;
        // Stops waiting for this window to hide, because it is being shown again.
        if (message.isStarted)
        {
            RemoveHidingView(name);
        }
        else if (waitingViews.Contains(name))
        {
            VantorLog.PrecreatedLogs.SendViewShowedLog(name);
            RemoveWaitingView(name);
        }
    }

    void OnViewFailed(ViewFailedMessage message) => RemoveWaitingView(message.ViewName);

    void OnViewDone(ViewDoneMessage message)
    {
        bool isMainView = m_usedViews is [var first, ..] && first.Name == message.ViewName;
        if (isMainView)
            Graph.RemoveFromHistory(this);
    }

    void RemoveWaitingView(string view)
    {
        bool wasWaiting = waitingViews.Remove(view);
        if (wasWaiting && waitingViews.Count == 0)
            AllViewShowed();
    }

    void AllViewShowed()
    {
        _isEnterNodeSended = true;
        var shown = new EnterNodeMessage(isStarted: false, _lastNode, this);
        Channel.Send(shown);

        // Goes back if the main view is missing, because it contains the button with which the player leaves the
        // screen.
        if (m_usedViews.Count > 0 && !View.Find(m_usedViews[0].Name))
            GameEventMessage.SendBack();

        // If a ViewCreator has received the message, OnNodeTransitionEnd does this when the old windows are hidden,
        // too.
        if (!shown.IsFollowed)
            Graph.CompleteTransition();
    }

    void OnNodeTransitionEnd(GameEventMessage message)
    {
        if (message.EventName == TransitionEnded && IsActive)
            Graph.CompleteTransition();
    }

    // ---- timeout ----

    /// <summary>
    /// Stops waiting for windows, and for the end of the transition, after <see cref="Timeout"/> seconds. The time begins
    /// again when the windows start to hide. It is counted in several steps: if the whole program was blocked for a
    /// while, the windows still get some frames. Has no effect if everything has ended by then.
    /// </summary>
    void LimitWaitForViews()
    {
        _timeout?.Dispose();
        int steps = TimeoutSteps;
        _timeout = Clock.Every(
            Timeout / TimeoutSteps,
            () =>
            {
                if (--steps > 0)
                    return;
                _timeout.Dispose();
                OnTimeout();
            },
            unscaled: true
        );
    }

    void OnTimeout()
    {
        if (waitingViews.Count + _viewsToHide.Count > 0)
            VantorLog.LogError(
                LogCategory.UI,
                $"{Name} timed out while waiting for its views. Not yet shown: {string.Join(", ", waitingViews)}; not yet hidden: {string.Join(", ", _viewsToHide)}"
            );
        if (waitingViews.Count > 0)
        {
            waitingViews.Clear();
            AllViewShowed();
        }
        if (_viewsToHide.Count > 0)
        {
            _viewsToHide.Clear();
            AllViewHided();
        }
        // Ends the transition, because no ViewCreator has reported its end. Otherwise, the events that wait for the end
        // would never run.
        if (IsActive && Graph.IsTransitioning)
            Graph.CompleteTransition();
    }

    // ---- portals ----

    /// <summary>For a portal, the node that it was entered from; otherwise the node itself.</summary>
    protected static Node GetPreviousNode(Node node) => node is PortalNode portal ? portal.Source : node;

    /// <summary>For a portal, the node that it leads to; otherwise the node itself.</summary>
    protected static Node GetNextNode(Node node) => node is PortalNode portal ? portal.Target : node;
}
