namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Creates the windows of a scene when the navigation needs them, and keeps them in the right order. It also blocks
/// taps during transitions, and passes the back button on to the windows.
/// </summary>
public sealed class ViewCreator : Component
{
    const string SceneLoadStart = "SceneLoadStart";
    const string SceneLoadComplete = "SceneLoadComplete";
    const string NodeTransitionEnded = "NodeTransitionEnded";

    readonly Dictionary<string, BaseWindow> registeredViews = [];
    readonly Dictionary<string, ResourceTask<SceneObject>> _viewLoadOperations = [];
    readonly Dictionary<string, List<EnterNodeMessage>> _messagesWhileViewLoading = [];
    readonly List<BaseWindow> sortedViews = [];
    UIMessenger _uiMessanger;
    TransformsController _transformsController;
    GameMessenger _gameMessenger;
    SpecialReactiveProperty<SceneCanvas> _currentCanvas;
    NotificationController _notifications;
    SceneCanvas _canvas;
    SceneObject _transitionObject;

    /// <summary>
    /// If true, the back button also works after the next scene was announced. The player signs in before that scene
    /// loads.
    /// </summary>
    [Authored]
    bool _isBeforeLoad;

    /// <summary>Whether the windows of the next screen are being shown.</summary>
    bool _showFlag;

    /// <summary>Whether the windows of the previous screen are being hidden.</summary>
    bool _hideFlag;
    EnterNodeMessage _lastNodeMessage;
    bool _sceneLoadInProcess = true;
    List<ViewRef> _nodeViews = [];

    public bool IsTransitionInProcess => _showFlag || _hideFlag;

    public EnterNodeMessage GetLastNodeMessage() => _lastNodeMessage;

    [Inject]
    void Construct(
        UIMessenger uiMessanger,
        TransformsController transformsController,
        GameMessenger gameMessenger,
        SpecialReactiveProperty<SceneCanvas> currentCanvas,
        NotificationController notifications
    )
    {
        _uiMessanger = uiMessanger;
        _transformsController = transformsController;
        _gameMessenger = gameMessenger;
        _currentCanvas = currentCanvas;
        _notifications = notifications;
        _uiMessanger.Subscribe<CreateViewEventDecorator>(CreateViewEventDecorator.CreateViewMessageName, CreateView);
        _uiMessanger.Subscribe(SceneLoadStart, OnSceneLoadStart);
        _uiMessanger.Subscribe(SceneLoadComplete, OnSceneLoadComplete);
        // This handler must run before those of the nodes, because they may hide their views at once when they receive
        // the message.
        Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessage, callFirst: true);
        Channel.AddHandler<BackButtonMessage>(OnBackButtonPressed);
        Channel.AddHandler<HideNodeViews>(OnViewsHided);
    }

    protected override void Created()
    {
        _canvas = GetComponent<SceneCanvas>();
        CreateTransitionObject();
    }

    void CreateTransitionObject()
    {
        _transitionObject = new SceneObject("TransitionObject", Transform, isUi: true);
        _transitionObject.SetActive(false);
        _transitionObject.Rect.FillParent();
        _transitionObject.AddComponent<HitArea>();
        var canvas = _transitionObject.AddComponent<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
    }

    protected override void Destroyed()
    {
        _uiMessanger?.Unsubscribe<CreateViewEventDecorator>(CreateViewEventDecorator.CreateViewMessageName, CreateView);
        _uiMessanger?.Unsubscribe(SceneLoadStart, OnSceneLoadStart);
        _uiMessanger?.Unsubscribe(SceneLoadComplete, OnSceneLoadComplete);
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessage);
        Channel.RemoveHandler<BackButtonMessage>(OnBackButtonPressed);
        Channel.RemoveHandler<HideNodeViews>(OnViewsHided);
        foreach (string name in _messagesWhileViewLoading.Keys)
            Channel.Send(new ViewFailedMessage(name));
        // The transition has ended, because its windows are destroyed.
        if (IsTransitionInProcess)
            _uiMessanger?.Raise(NodeTransitionEnded);
    }

    void OnSceneLoadStart(UIMessage message) => _sceneLoadInProcess = true;

    void OnSceneLoadComplete(UIMessage message) => _sceneLoadInProcess = false;

    // ---- creating windows ----

    void CreateView(CreateViewEventDecorator message)
    {
        // Ignores the request if there is a newer canvas. While one scene replaces another, both have a canvas, and new
        // windows belong to the newer one.
        if (_currentCanvas.Value != _canvas)
            return;

        message.ViewEvent.IsTaken = true;
        string name = message.ViewEvent.Name;
        string category = message.ViewEvent.Category;
        if (View.Find(category, name))
        {
            if (registeredViews.TryGetValue(name, out var known))
                CorrectSiblingIndex(known);
            else
                VantorLog.LogError(
                    LogCategory.UI,
                    $"Try show view {name} without BaseWindow component. Can't correct sibling index."
                );
            return;
        }

        if (_messagesWhileViewLoading.ContainsKey(name))
            return; // The window is already loading.

        _messagesWhileViewLoading[name] = [];
        var task = ResourceManager.Instance.Instantiate(name, new(Transform));
        _viewLoadOperations[name] = task;
        task.OnLoadComplete += _ => OnViewLoaded(name, task);
    }

    void OnViewLoaded(string name, ResourceTask<SceneObject> task)
    {
        _messagesWhileViewLoading.Remove(name, out var messages);
        if (!IsAlive)
            return;
        if (task.Handle is not { Status: ContentStatus.Succeeded, Result: { IsAlive: true } instance })
        {
            // Removes the failed load, so that the next request for this window tries again.
            _viewLoadOperations.Remove(name);
            _notifications.ShowToast("notifications.window_failed");
            Channel.Send(new ViewFailedMessage(name));
            return;
        }

        var window = instance.GetComponent<BaseWindow>();
        if (!window)
        {
            VantorLog.LogError(
                LogCategory.UI,
                $"Try instantiate view {name} without BaseWindow component. The component will be added automatically."
            );
            window = instance.AddComponent<BaseWindow>();
        }

        window.DestroyEvent += TryDestoryView;
        window.OnDestroyView += OnDestroyView;
        registeredViews[name] = window;
        CorrectSiblingIndex(window);
        _transformsController.ViewCreated(name, window);
        window.PrepareShow();
        window.HandleReceivedMessagesWhileLoading(messages);

        // Hides the window again if the player has left the screen while the window was loading.
        if (View.IsShowRequested(name))
            return;
        window.CleanUp();
        window.GetComponent<View>()?.Hide(instant: true);
    }

    void TryDestoryView(BaseWindow view)
    {
        if (_viewLoadOperations.Remove(FindName(view) ?? "", out var task))
            task.Release();
    }

    void OnDestroyView(BaseWindow view)
    {
        if (FindName(view) is not { } name)
            return;
        sortedViews.Remove(view);
        _transformsController.ViewDestroyed(name);
        registeredViews.Remove(name);
    }

    string FindName(BaseWindow view) => registeredViews.FirstOrDefault(entry => entry.Value == view).Key;

    /// <summary>Puts a window in front of all others with the same depth.</summary>
    void CorrectSiblingIndex(BaseWindow window)
    {
        sortedViews.Remove(window);
        int index = sortedViews.FindIndex(v => v.TotalDepth > window.TotalDepth);
        sortedViews.Insert(index < 0 ? sortedViews.Count : index, window);
        for (int i = 0; i < sortedViews.Count; i++)
        {
            sortedViews[i].CorrectSortingLayer();
            sortedViews[i].Transform.SiblingIndex = i;
        }
        _transitionObject.Transform.SetAsLastSibling();
    }

    // ---- transitions ----

    void OnEnterNodeMessage(EnterNodeMessage message)
    {
        message.IsFollowed = true;
        _lastNodeMessage = message;
        _nodeViews = message.Node.UsedViews;
        _showFlag = message.isStarted;
        foreach (var messages in _messagesWhileViewLoading.Values)
            messages.Add(message);
        SendTransitionEvent();
    }

    void OnViewsHided(HideNodeViews message)
    {
        _hideFlag = message.IsStarted;
        SendTransitionEvent();
    }

    void SendTransitionEvent()
    {
        bool hasEnded = !IsTransitionInProcess && _transitionObject.ActiveSelf;
        _transitionObject.SetActive(IsTransitionInProcess);
        if (!hasEnded)
            return;
        _gameMessenger.RaiseEvent(new NodeTransitionSignal(_lastNodeMessage));
        _uiMessanger.Raise(NodeTransitionEnded);
    }

    // ---- back button ----

    void OnBackButtonPressed(BackButtonMessage message) =>
        Channel.Send(new BackButtonAnswerMessage(IsBackButtonHandled()));

    bool IsBackButtonHandled()
    {
        bool isNextSceneLoading = _sceneLoadInProcess && !_isBeforeLoad;
        if (IsTransitionInProcess || DialogWindow.IsAnyShowed || isNextSceneLoading)
        {
            VantorLog.PrecreatedLogs.SendBackButtonSkipLog();
            return true;
        }

        // Closes a tooltip. If there is none, offers the press to the windows from front to back, until one uses it.
        var windows = sortedViews.FindAll(IsInUse);
        var window = windows.FindLast(TryCloseTooltip) ?? windows.FindLast(w => w.HandleBackButton());
        if (window == null)
            return false;

        VantorLog.PrecreatedLogs.SendBackButtonHandleLog(window.Name);
        return true;
    }

    /// <summary>Whether the window is visible, and belongs to the current screen or popup.</summary>
    bool IsInUse(BaseWindow window) =>
        _nodeViews.Exists(view => view.Name == window.ViewName) && window.Object.ActiveInHierarchy;

    static bool TryCloseTooltip(BaseWindow window) =>
        Array.FindLast(
            window.Object.GetComponentsInChildren<IClosedByBack>(includeInactive: false),
            tip => tip.CloseByBack()
        ) != null;
}
