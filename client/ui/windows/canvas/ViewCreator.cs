namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Creates the windows of a scene when the navigation needs them, keeps them in the right order, and blocks taps during
/// transitions. The navigation calls a window a view, and refers to it by the name of its template.
/// </summary>
public sealed class ViewCreator : Component
{
    readonly Dictionary<string, BaseWindow> registeredViews = [];
    readonly Dictionary<string, ResourceTask<SceneObject>> _viewLoadOperations = [];
    readonly Dictionary<string, List<EnterNodeMessage>> _messagesWhileViewLoading = [];
    readonly List<BaseWindow> sortedViews = [];
    UIMessenger _uiMessanger;
    TransformsController _transformsController;
    GameMessenger _gameMessenger;
    NotificationController _notifications;
    SceneCanvas _canvas;

    /// <summary>Covers all windows and blocks taps. Only active during transitions.</summary>
    SceneObject _transitionObject;

    /// <summary>True for the first scene, in which the player signs in.</summary>
    [Authored]
    bool _isBeforeLoad;
    BackButtonHandler _backButton;

    /// <summary>Whether the windows of the next screen are being shown.</summary>
    bool _showFlag;

    /// <summary>Whether the windows of the previous screen are being hidden.</summary>
    bool _hideFlag;
    EnterNodeMessage _lastNodeMessage;

    /// <summary>The views of the current screen or popup.</summary>
    List<ViewRef> _nodeViews = [];

    public bool IsTransitionInProcess => _showFlag || _hideFlag;

    public EnterNodeMessage GetLastNodeMessage() => _lastNodeMessage;

    internal bool IsNodeViewsContains(string viewName) => _nodeViews.Exists(view => view.Name == viewName);

    [Inject]
    void Construct(
        UIMessenger uiMessanger,
        TransformsController transformsController,
        GameMessenger gameMessenger,
        NotificationController notifications
    )
    {
        _uiMessanger = uiMessanger;
        _transformsController = transformsController;
        _gameMessenger = gameMessenger;
        _notifications = notifications;
        _uiMessanger.Subscribe<CreateViewEventDecorator>(CreateViewEventDecorator.CreateViewMessageName, CreateView);
        _backButton = new(this, sortedViews, uiMessanger, _isBeforeLoad);
        // This handler must run before those of the nodes, because they may hide their views at once when they receive
        // the message.
        Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessage, callFirst: true);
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

    // The ResourceManager releases the windows, because they are destroyed with the scene.
    protected override void LetGo()
    {
        // Before the messages below. The nodes that receive them must not wait for this object again.
        _uiMessanger?.Unsubscribe<CreateViewEventDecorator>(CreateViewEventDecorator.CreateViewMessageName, CreateView);
        _backButton?.Dispose();
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessage);
        Channel.RemoveHandler<HideNodeViews>(OnViewsHided);
        foreach (string name in _messagesWhileViewLoading.Keys)
            Channel.Send(new ViewFailedMessage(name));

        // The transition has ended, because its windows are destroyed. NodeTransitionSignal is not raised: it is only for
        // windows, and for toasts, which wait for the next scene.
        if (IsTransitionInProcess)
            _uiMessanger?.Raise(ON_COMPLETE_NODE_TRANSITION);
    }

    // ---- creating windows ----

    void CreateView(CreateViewEventDecorator message)
    {
        message.ViewEvent.IsTaken = true; // Tells the node that it can wait for the window.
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
        var task = ResourceManager.Instance.Instantiate(name, new(_canvas.Transform));
        _viewLoadOperations[name] = task;
        task.OnLoadComplete += _ => OnViewLoaded(name, task);
    }

    void OnViewLoaded(string name, ResourceTask<SceneObject> task)
    {
        _messagesWhileViewLoading.Remove(name, out var messages);
        if (!IsAlive)
            return; // The window was not created, because its canvas is gone.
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

        window.DestroyEvent += TryDestoryView; // The window asks to be destroyed.
        window.OnDestroyView += OnDestroyView; // It is being destroyed.
        registeredViews[name] = window;
        CorrectSiblingIndex(window);
        _transformsController.ViewCreated(name, window);
        window.PrepareShow(); // The message for this was sent before the window existed. Its view then shows itself.
        window.HandleReceivedMessagesWhileLoading(messages);

        // Hides the window again if the player has left the screen while the window was loading.
        if (View.IsShowRequested(name))
            return;
        window.CleanUp(); // The same is true for PrepareHide.
        window.GetComponent<View>()?.Hide(instant: true);
    }

    /// <summary>
    /// Releases a window that asks to be destroyed. This destroys its object, which calls <see cref="OnDestroyView"/>.
    /// </summary>
    void TryDestoryView(BaseWindow view)
    {
        if (FindName(view) is { } name && _viewLoadOperations.Remove(name, out var task))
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

    /// <summary>Returns the name by which the navigation has requested the window, or null.</summary>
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
        message.IsFollowed = true; // Tells the node that the end of the transition will be reported.
        _lastNodeMessage = message;
        _nodeViews = message.Node.UsedViews;
        _showFlag = message.isStarted;
        foreach (var messages in _messagesWhileViewLoading.Values)
            messages.Add(message);
        UpdateTransition();
    }

    void OnViewsHided(HideNodeViews message)
    {
        _hideFlag = message.IsStarted;
        UpdateTransition();
    }

    /// <summary>Blocks taps or allows them again, and reports the end of a transition.</summary>
    void UpdateTransition()
    {
        bool hasEnded = !IsTransitionInProcess && _transitionObject.ActiveSelf;
        _transitionObject.SetActive(IsTransitionInProcess);
        if (hasEnded)
            SendTransitionEvent();
    }

    void SendTransitionEvent()
    {
        _gameMessenger.RaiseEvent(new NodeTransitionSignal(_lastNodeMessage));
        _uiMessanger.Raise(ON_COMPLETE_NODE_TRANSITION);
    }
}
