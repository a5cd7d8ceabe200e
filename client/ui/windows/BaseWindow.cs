namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.OnObjects;
using Korvo.Logging;

/// <summary>
/// Base class of all windows. It reacts to the navigation, plays the animations, and calls the methods that windows
/// override for each step. An override calls the base method first.
/// </summary>
/// <remarks>
/// Each time the window appears, these steps run once:
/// <code>
/// PrepareShow             A screen or popup with this window opens.
/// ShowAnimationStart      The window starts to fade in.
/// ShowAnimationComplete
/// PrepareHide             The player leaves the window.
/// HideAnimationStart      The window starts to fade out.
/// HideAnimationComplete
/// </code>
/// <see cref="OnFocused"/> and <see cref="OnTransitionEnd"/> also run when the player comes back from a popup, because a
/// popup does not hide the window below it. <see cref="Started"/> only runs after the first ShowAnimationStart. Windows
/// that are on the screen from the start run the two steps for showing when they are created. PrepareShow follows if
/// the <see cref="ViewCreator"/> has created them, but not if a task has.
/// </remarks>
public class BaseWindow : Component, ILayerSorting
{
    const float AnimationTime = 0.25f;
    const float HiddenYPosition = -1000;

    /// <summary>How much space titles and close buttons need outside a panel.</summary>
    const float SpaceAroundPanels = 75;

    /// <summary>Asks the <see cref="ViewCreator"/> to destroy this window.</summary>
    public event Action<BaseWindow> DestroyEvent;

    /// <summary>Raised when the window is destroyed, for any reason.</summary>
    public event Action<BaseWindow> OnDestroyView;
    public event Action HideStarted;
    public event Action ShowStarted;

    [Authored("content")]
    protected CanvasGroup Content;

    [Authored("waiter"), Optional]
    protected Transform Waiter;

    [Authored("depth")]
    protected DepthLevels DepthLevel = DepthLevels.StandardWindow;

    [Authored]
    protected int DepthOffset;

    [Authored]
    protected bool DestroyWhenHidden;
    protected bool DestroyWhenLowMemory = true;

    [Authored("beforeHide"), RefersTo(RefersToAttribute.Message)]
    List<string> _raiseEventBeforeHide = [];

    [Authored("afterHide"), RefersTo(RefersToAttribute.Message)]
    List<string> _raiseEventAfterHide = [];

    [Authored("places")]
    List<RectObject> _registeredStaticTransforms = [];

    [Authored("tooltips"), Optional]
    RectTransform _transformForTooltips;
    protected RectTransform _transformForAnimation;

    [Authored("wings"), Optional]
    WingsAnimationComponent _wingsAnimationComponent;

    /// <summary>
    /// The vertical position of the panel while the window is shown; by default the one in the template.
    /// </summary>
    [Authored("panelY")]
    float? _defaultYPosition;

    protected ViewState _viewState;
    protected View _uiView;
    protected Canvas _viewCanvas;
    protected UIMessenger _uiMessenger;
    protected GameMessenger _gameMessenger;
    readonly List<ContextDataViewModel> _trackedViewModels = [];
    readonly List<OnObjectMessageListener> _trackedListeners = [];
    readonly WindowPlaces _places = new();
    ContentSpinner _spinner;
    Action _whenHidden;
    Action _afterTransition;
    Sequence _animationSequence;
    bool _isLayerSynced;

    [Unused]
    Action<ILayerSorting> _onLayerSortingChanged;

    /// <summary>
    /// True if the player has gone back to this window. The window then keeps his last selection. Otherwise it selects
    /// something itself.
    /// </summary>
    protected bool IsReturn { get; private set; }

    /// <summary>
    /// True if the current screen or popup does not contain this window, for example because it was opened over it.
    /// </summary>
    protected bool IsCovered { get; private set; }

    /// <summary>The name of the screen or popup that was open before.</summary>
    protected string PreviousNodeName { get; private set; }

    /// <summary>
    /// The panel that slides in and out. It is also the window's content, unless the template sets another one.
    /// </summary>
    [Authored("panel")]
    RectTransform Panel
    {
        set
        {
            _transformForAnimation = value;
            Content ??= value.Object.GetOrAddComponent<CanvasGroup>();
        }
    }

    [Inject]
    void Construct(UIMessenger uiMessenger, GameMessenger gameMessenger)
    {
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        gameMessenger.Subscribe<NodeTransitionSignal>(OnNodeTransitionComplete);
        gameMessenger.Subscribe<ClearHiddenUISignal>(ClearHiddenUI);
        gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
    }

    public ViewState ViewState => _viewState;
    public int TotalDepth => (int)DepthLevel + DepthOffset;
    public string ViewName => _uiView?.ViewName;
    public RectTransform TransformForTooltips => _transformForTooltips;

    // ---- creation and destruction ----

    protected override void Created()
    {
        _viewCanvas = GetComponent<Canvas>();
        ConnectToView();
        if (Content && Waiter)
        {
            _spinner = new(this, Content, Waiter);
            _spinner.ShowWhileLoading();
        }
        Channel.AddHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.AddHandler<PrepareShowViewMessage>(OnPrepareShow);
    }

    protected override void Started() => _spinner?.SkipHiddenParts();

    void ConnectToView()
    {
        _viewState = ViewState.Hidden;
        _uiView = GetComponent<View>();
        if (!_uiView)
            return;

        // Some navigation messages are compared with the name of the view, others with that of the object.
        if (_uiView.ViewName != Name)
            VantorLog.LogError(LogCategory.UI, $"View name <{_uiView.ViewName}> does not equal object name <{Name}>");
        _defaultYPosition ??= _transformForAnimation?.AnchoredPosition.Y;
        SetRequiredSpace();
        _trackedViewModels.AddRange(Object.GetComponentsInChildren<ContextDataViewModel>());
        _trackedListeners.AddRange(Object.GetComponentsInChildren<OnObjectMessageListener>());

        _uiView.ShowStarted += ShowAnimationStart;
        _uiView.ShowFinished += ShowAnimationComplete;
        if (_uiView.StartsOnScreen)
        {
            // The view is already visible, so it does not raise these two events.
            ShowAnimationStart();
            ShowAnimationComplete();
        }
        _uiView.HideStarted += HideAnimationStart;
        _uiView.HideFinished += HideAnimationComplete;

        _places.AddStatic(_registeredStaticTransforms, ViewName);
        _places.AddLists(Object.GetComponentsInChildren<IPrefabSpawner>());
    }

    float PanelY =>
        UiSpace.IsPortrait && _transformForAnimation?.Object.GetComponent<PortraitPlacement>() is { } tall
            ? tall.PortraitPlace.Position.Y
            : _defaultYPosition ?? 0;

    /// <summary>
    /// A popup only needs space for its panel. So if the game's window is small, it is scaled down less than a screen.
    /// </summary>
    void SetRequiredSpace()
    {
        bool isPopup = DepthLevel == DepthLevels.PopupWindow;
        if (!isPopup || _transformForAnimation is not { } panel || panel.AnchorMin != panel.AnchorMax)
            return;
        var shift = panel.AnchoredPosition with { Y = _defaultYPosition ?? 0 };
        var needed = panel.Size + 2 * Vector2.Abs(shift) + new Vector2(SpaceAroundPanels);

        // The template can set another size itself.
        if (GetComponent<Room>() is { } room && room.Needed == UiSpace.ReferenceSize)
            room.Needed = Vector2.Min(needed, UiSpace.ReferenceSize);
    }

    // HideAnimationComplete removes this handler. A handler that is still there is not added twice.
    protected override void OnEnabled() => Channel.AddHandler<PrepareHideViewMessage>(OnPrepareHide);

    protected override void Destroyed()
    {
        CleanUp();

        // The window's scene may be unloaded during a transition. These messages end the wait for the window.
        if (_viewState == ViewState.Showing)
            Channel.Send(new ViewFailedMessage(ViewName));
        if (_viewState == ViewState.Hiding)
            Channel.Send(new ViewHideMessage(isStarted: false, _uiView));

        _places.Clear();
        Channel.RemoveHandler<PrepareHideViewMessage>(OnPrepareHide);
        Channel.RemoveHandler<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.RemoveHandler<PrepareShowViewMessage>(OnPrepareShow);
        OnDestroyView?.Invoke(this);
    }

    protected override void LetGo()
    {
        _gameMessenger?.Unsubscribe<NodeTransitionSignal>(OnNodeTransitionComplete);
        _gameMessenger?.Unsubscribe<ClearHiddenUISignal>(ClearHiddenUI);
        _gameMessenger?.Unsubscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
    }

    void ClearHiddenUI(ClearHiddenUISignal signal)
    {
        if (DestroyWhenLowMemory && !Object.ActiveInHierarchy)
            DestroyEvent?.Invoke(this);
    }

    // ---- navigation ----

    protected virtual void OnLocalizationUpdate(LocalizationUpdateSignal signal) { }

    protected virtual void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (!message.isStarted)
            return;
        IsCovered = !IsUsedBy(message.Node);
        if (IsCovered)
            return;
        IsReturn = message.IsReturn;
        PreviousNodeName = message.PreviousNode?.Name;
        OnFocused();
    }

    public void HandleReceivedMessagesWhileLoading(List<EnterNodeMessage> messages)
    {
        foreach (var message in messages)
            OnEnterNodeMessageReceive(message);
    }

    void OnNodeTransitionComplete(NodeTransitionSignal signal)
    {
        if (signal.NodeMessage is { isStarted: false } message && IsUsedBy(message.Node))
            Clock.NextFrame(EndTransition, this);
    }

    protected bool IsUsedBy(KorvoUIScreenNode node) =>
        _uiView && node != null && node.UsedViews.Exists(v => v.Name == ViewName);

    /// <summary>Called when a screen or popup with this window was entered.</summary>
    protected virtual void OnFocused() { }

    void EndTransition()
    {
        var action = _afterTransition;
        _afterTransition = null;
        if (action == null)
            OnTransitionEnd();
        else
            action();
    }

    /// <summary>Called when the whole transition is over, unless this window opens another screen then.</summary>
    protected virtual void OnTransitionEnd() { }

    /// <summary>
    /// Raises the message after the next transition. With this, a screen can open another one when a popup over it has
    /// closed.
    /// </summary>
    protected void RaiseAfterTransition(string message) => RunAfterTransition(() => Raise(message));

    /// <summary>Runs an action after the next transition, if a message alone is not enough.</summary>
    protected void RunAfterTransition(Action action) => _afterTransition = action;

    /// <summary>True if the window is shown, and nothing was opened from it or over it.</summary>
    protected bool IsOpen => IsAlive && _viewState is (ViewState.Showing or ViewState.Visible) && !IsCovered;

    /// <summary>
    /// Goes back from this window after the server has answered, if there is nothing left to do here. If the player has
    /// already opened something else, he stays there, and the back button skips this window.
    /// </summary>
    protected void GoBackIfOpen()
    {
        if (!IsAlive)
            return;
        if (IsOpen)
            GameEventMessage.SendBack(Object);
        else
            Channel.Send(new ViewDoneMessage(ViewName));
    }

    /// <summary>Returns true if the window has used the press of the back button. Nothing else happens then.</summary>
    public virtual bool HandleBackButton() => false;

    // ---- subscriptions while the window is shown ----

    /// <summary>Runs the action at every message of this name, until the window hides.</summary>
    protected void Subscribe(string message, Action action) =>
        DisposeWhenHidden(_uiMessenger.Subscribe(message, _ => action()));

    /// <summary>Runs the action at every signal of this type, until the window hides.</summary>
    protected void Subscribe<T>(Action<T> action)
        where T : IGameSignal => DisposeWhenHidden(_gameMessenger.Subscribe(action));

    /// <summary>Disposes of a subscription or a timer when the window hides.</summary>
    protected void DisposeWhenHidden(IDisposable subscription) => RunWhenHidden(() => subscription?.Dispose());

    /// <summary>
    /// Runs the action once, when the window hides or is destroyed. Use it to clean up what this window has set
    /// elsewhere.
    /// </summary>
    protected void RunWhenHidden(Action end) => _whenHidden += end;

    /// <summary>
    /// If true, the subscriptions last until the window starts to fade out. By default they end earlier, as soon as
    /// another screen replaces this one.
    /// </summary>
    protected virtual bool ListensUntilHideAnimation => false;

    /// <summary>Ends the subscriptions above, and runs the other actions for <see cref="RunWhenHidden"/>.</summary>
    protected internal void CleanUp()
    {
        var ends = _whenHidden;
        _whenHidden = null;
        Faults.InvokeHandlers(ends, $"A handler that runs when {Name} is hidden failed");
    }

    // ---- showing ----

    void OnPrepareShow(PrepareShowViewMessage message)
    {
        // A window that also belonged to the previous screen stays visible. None is still appearing at this point, because
        // the graph waits for that before it opens another screen.
        if (message.ViewName == Name && _viewState != ViewState.Visible)
            PrepareShow();
    }

    public virtual void PrepareShow()
    {
        if (!_transformForAnimation || _viewState != ViewState.Hidden)
            return;
        _transformForAnimation.AnchoredPosition = _transformForAnimation.AnchoredPosition with { Y = HiddenYPosition };
        _transformForAnimation.LocalScale = Vector3.Zero;
    }

    protected virtual void ShowAnimationStart()
    {
        _viewState = ViewState.Showing;
        SetDataActive(isActive: true);
        Channel.Send(new ViewShowMessage(isStarted: true, _uiView));
        PlayAdditionalShowAnimation();
        ShowStarted?.Invoke();
    }

    protected virtual void PlayAdditionalShowAnimation() =>
        MovePanel(PanelY, scale: 1, _uiView.ShowTime, () => _wingsAnimationComponent.PlayShowAnimation());

    protected virtual void ShowAnimationComplete()
    {
        _viewState = ViewState.Visible;
        if (Content)
            Content.BlocksRaycasts = true;
        Channel.Send(new ViewShowMessage(isStarted: false, _uiView));
    }

    // ---- hiding ----

    void OnPrepareHide(PrepareHideViewMessage message)
    {
        if (message.ViewName == Name)
            PrepareHide();
    }

    protected virtual void PrepareHide()
    {
        if (!ListensUntilHideAnimation)
            CleanUp();
        Channel.Send(new ViewHideMessage(isStarted: true, _uiView));
        SetDataActive(isActive: false);
        if (Content)
            Content.BlocksRaycasts = false;
        RaiseInNextFrame(_raiseEventBeforeHide);
    }

    protected virtual void HideAnimationStart()
    {
        CleanUp();
        _viewState = ViewState.Hiding;
        PlayAdditionalHideAnimation();
        HideStarted?.Invoke();
    }

    protected virtual void PlayAdditionalHideAnimation() =>
        MovePanel(
            HiddenYPosition,
            scale: 0,
            _uiView.HideTime,
            () => _wingsAnimationComponent.PlayHideAnimation(onComplete: null)
        );

    protected virtual void HideAnimationComplete()
    {
        _viewState = ViewState.Hidden;
        Channel.Send(new ViewHideMessage(isStarted: false, _uiView));
        RaiseInNextFrame(_raiseEventAfterHide);
        if (DestroyWhenHidden)
        {
            _animationSequence?.Kill();
            DestroyEvent?.Invoke(this);
        }
        else if (_uiView.DisableWhenHidden)
        {
            // A screen sends this message to all its windows when it is left, even to those that are hidden already.
            // OnEnabled adds the handler again.
            Channel.RemoveHandler<PrepareHideViewMessage>(OnPrepareHide);
        }
    }

    /// <summary>Sends the message to the other screens, and to the navigation graph.</summary>
    protected void Raise(string message) => _uiMessenger.Raise(message);

    void RaiseInNextFrame(List<string> messages)
    {
        foreach (string name in messages)
            if (!string.IsNullOrEmpty(name))
                Clock.NextFrame(() => Raise(name));
    }

    void SetDataActive(bool isActive)
    {
        foreach (var model in _trackedViewModels)
            model.SetActiveMode(isActive);
        foreach (var listener in _trackedListeners)
            listener.SetEnableStatus(isActive);
    }

    void MovePanel(float y, float scale, float seconds, Action playWings)
    {
        if (!_transformForAnimation)
            return;

        _animationSequence?.Kill();
        if (seconds <= 0)
            seconds = AnimationTime;
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Insert(
                0,
                _transformForAnimation.SlideTo(new(_transformForAnimation.AnchoredPosition.X, y), seconds, Ease.OutSine)
            )
            .Insert(0, _transformForAnimation.ScaleTo(scale, seconds, Ease.OutSine));

        if (_wingsAnimationComponent)
            playWings();
    }

    // ---- places ----

    /// <summary>Returns the place with this name, or null.</summary>
    public RectTransform GetTransform(string name) => _places.Find(name);

    /// <summary>
    /// Calls back with the place of that name, at once or when it is registered. For each name, only the last callback
    /// is called.
    /// </summary>
    public void WaitTransform(string name, Action<RectTransform> callback) => _places.WaitFor(name, callback);

    // ---- depth ----

    [Unused]
    public bool IsSynced => _isLayerSynced;
    public int SortingLayerId => DepthLevel.SortingLayer();
    public int SortingOrderInLayer => DepthOffset;

    [Unused]
    public int GetSortingLayerId() => SortingLayerId;

    [Unused]
    public int GetSortingOrderInLayer() => SortingOrderInLayer;

    [Unused]
    public void SubscribeOnLayerChange(Action<ILayerSorting> action) => _onLayerSortingChanged += action;

    [Unused]
    public void UnsubscribeOnLayerChange(Action<ILayerSorting> action) => _onLayerSortingChanged -= action;

    [Unused]
    public string GetObjectName() => Name;

    /// <summary>Applies the window's depth to its canvas, and notifies the objects that follow it.</summary>
    public void CorrectSortingLayer()
    {
        if (_viewCanvas)
        {
            _viewCanvas.OverrideSorting = true;
            _viewCanvas.SortingLayer = SortingLayerId;
            _viewCanvas.Order = SortingOrderInLayer;
        }
        _isLayerSynced = true;
        _onLayerSortingChanged?.Invoke(this);
    }
}
