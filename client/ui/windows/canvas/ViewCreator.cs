namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Makes the windows of a scene's canvas when the navigation asks for them, keeps them in order, keeps the player from
/// touching them while screens change, and decides who answers the back button.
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
    /// Back works here although the next scene has been announced: the player signs in before it is loaded.
    /// </summary>
    [Authored]
    bool _isBeforeLoad;
    bool _showFlag;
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
        // Before the nodes, which may have hidden their views by the time that they have heard of a new one.
        Channel.Add<EnterNodeMessage>(OnEnterNodeMessage, first: true);
        Channel.Add<BackButtonMessage>(OnBackButtonPressed);
        Channel.Add<HideNodeViews>(OnViewsHided);
    }

    protected override void Created()
    {
        _canvas = Get<SceneCanvas>();
        CreateTransitionObject();
    }

    void CreateTransitionObject()
    {
        _transitionObject = new SceneObject("TransitionObject", Transform, isUi: true);
        _transitionObject.SetActive(false);
        _transitionObject.Rect.Stretch();
        _transitionObject.Add<HitArea>();
        var canvas = _transitionObject.Add<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = DepthLevels.Overlay.SortingLayer();
    }

    protected override void Destroyed()
    {
        _uiMessanger?.Unsubscribe<CreateViewEventDecorator>(CreateViewEventDecorator.CreateViewMessageName, CreateView);
        _uiMessanger?.Unsubscribe(SceneLoadStart, OnSceneLoadStart);
        _uiMessanger?.Unsubscribe(SceneLoadComplete, OnSceneLoadComplete);
        Channel.Remove<EnterNodeMessage>(OnEnterNodeMessage);
        Channel.Remove<BackButtonMessage>(OnBackButtonPressed);
        Channel.Remove<HideNodeViews>(OnViewsHided);
        foreach (string name in _messagesWhileViewLoading.Keys)
            Channel.Send(new ViewFailedMessage(name));
        // What was changing has gone.
        if (IsTransitionInProcess)
            _uiMessanger?.Raise(NodeTransitionEnded);
    }

    void OnSceneLoadStart(UIMessage message) => _sceneLoadInProcess = true;

    void OnSceneLoadComplete(UIMessage message) => _sceneLoadInProcess = false;

    // ---- making windows ----

    void CreateView(CreateViewEventDecorator message)
    {
        // While one scene follows another, both have a canvas; windows belong to the newer.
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
            return; // It is on its way.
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
            // When it is asked for again it is tried again.
            _viewLoadOperations.Remove(name);
            _notifications.ShowToast("notifications.window_failed");
            Channel.Send(new ViewFailedMessage(name));
            return;
        }
        var window = instance.Get<BaseWindow>();
        if (!window)
        {
            VantorLog.LogError(
                LogCategory.UI,
                $"Try instantiate view {name} without BaseWindow component. The component will be added automatically."
            );
            window = instance.Add<BaseWindow>();
        }
        window.DestroyEvent += TryDestoryView;
        window.OnDestroyView += OnDestroyView;
        registeredViews[name] = window;
        CorrectSiblingIndex(window);
        _transformsController.ViewCreated(name, window);
        window.PrepareShow();
        window.HandleReceivedMessagesWhileLoading(messages);
        // Its screen may have been left while it was loading.
        if (View.IsWanted(name))
            return;
        window.StopListening();
        window.Get<View>()?.Hide(instant: true);
    }

    void TryDestoryView(BaseWindow view)
    {
        if (_viewLoadOperations.Remove(NameOf(view) ?? "", out var task))
            task.Release();
    }

    void OnDestroyView(BaseWindow view)
    {
        if (NameOf(view) is not { } name)
            return;
        sortedViews.Remove(view);
        _transformsController.ViewDestroyed(name);
        registeredViews.Remove(name);
    }

    string NameOf(BaseWindow view) => registeredViews.FirstOrDefault(entry => entry.Value == view).Key;

    /// <summary>Puts a window above all others of its depth.</summary>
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

    // ---- changes of screens ----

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

    // ---- back ----

    void OnBackButtonPressed(BackButtonMessage message) =>
        Channel.Send(new BackButtonAnswerMessage(IsBackButtonHandled()));

    bool IsBackButtonHandled()
    {
        if (IsTransitionInProcess || DialogWindow.IsAnyShowed || _sceneLoadInProcess && !_isBeforeLoad)
        {
            VantorLog.PrecreatedLogs.SendBackButtonSkipLog();
            return true;
        }
        var windows = sortedViews.FindAll(IsInUse);
        if ((windows.FindLast(HasClosedTip) ?? windows.FindLast(w => w.HandleBackButton())) is not { } window)
            return false;
        VantorLog.PrecreatedLogs.SendBackButtonHandleLog(window.Name);
        return true;
    }

    /// <summary>It is there, and nothing has been opened over it.</summary>
    bool IsInUse(BaseWindow window) =>
        _nodeViews.Exists(view => view.Name == window.ViewName) && window.Object.ActiveInHierarchy;

    static bool HasClosedTip(BaseWindow window) =>
        Array.FindLast(window.Object.GetDown<IClosedByBack>(inactive: false), tip => tip.CloseByBack()) != null;
}
