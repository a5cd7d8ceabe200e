namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.OnObjects;
using Korvo.Logging;

/// <summary>
/// The base of every window. It follows the navigation, plays the window's animations, and calls the steps that windows
/// override; an override calls its base first.
/// </summary>
public class BaseWindow : Component, ILayerSorting
{
    const float AnimationTime = 0.25f;
    const float HiddenYPosition = -1000;

    /// <summary>Titles and crosses stand out from a panel by that much.</summary>
    const float RoomAroundPanels = 75;

    /// <summary>Seconds after which a window shows itself although some of its pictures have not come.</summary>
    const float LoadPatience = 10;

    public event Action<BaseWindow> DestroyEvent;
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

    [Authored("beforeHide"), Names(NamesAttribute.Message)]
    List<string> _raiseEventBeforeHide = [];

    [Authored("afterHide"), Names(NamesAttribute.Message)]
    List<string> _raiseEventAfterHide = [];

    [Authored("places")]
    List<RectObject> _registeredStaticTransforms = [];

    [Authored("tooltips"), Optional]
    RectTransform _transformForTooltips;
    protected RectTransform _transformForAnimation;

    [Authored("wings"), Optional]
    WingsAnimationComponent _wingsAnimationComponent;

    /// <summary>
    /// Where the panel stands when it is shown: where it was drawn, unless the template says otherwise.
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
    readonly List<ILoaderWaiter> _loaders = [];
    readonly List<IPrefabSpawner> _trackedPrefabSpawners = [];
    readonly Dictionary<string, RectTransform> _registeredTransforms = [];
    readonly Dictionary<string, Action<RectTransform>> _waitTransforms = [];
    Action _whenHidden;
    Action _leadOn;
    Sequence _animationSequence;
    bool _isLayerSynced;

    [Unused]
    Action<ILayerSorting> _onLayerSortingChanged;

    /// <summary>
    /// The way back has led here: the player finds what he had chosen. A window that is opened anew chooses for him.
    /// </summary>
    protected bool IsReturn { get; private set; }

    /// <summary>Something has been opened from this window, or over it.</summary>
    protected bool IsCovered { get; private set; }

    /// <summary>The screen or popup from which the player has come, or come back.</summary>
    protected string ComesFrom { get; private set; }

    /// <summary>The panel that slides in and out; what stands in it is the window's content.</summary>
    [Authored("panel")]
    RectTransform Panel
    {
        set
        {
            _transformForAnimation = value;
            Content ??= value.Object.GetOrAdd<CanvasGroup>();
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

    // ---- its making and its end ----

    protected override void Created()
    {
        _viewCanvas = Get<Canvas>();
        Object.Name = Object.Name.Replace("(Clone)", "");
        RegisterView();
        HideContentWhileLoading();
        Channel.Add<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.Add<PrepareShowViewMessage>(OnPrepareShow);
    }

    void RegisterView()
    {
        _viewState = ViewState.Hidden;
        _uiView = Get<View>();
        if (!_uiView)
            return;
        if (_uiView.ViewName != Name)
            VantorLog.LogError(LogCategory.UI, $"View name <{_uiView.ViewName}> does not equal object name <{Name}>");
        _defaultYPosition ??= _transformForAnimation?.AnchoredPosition.Y;
        AskForRoom();
        _trackedViewModels.AddRange(Object.GetDown<ContextDataViewModel>());
        _trackedListeners.AddRange(Object.GetDown<OnObjectMessageListener>());

        _uiView.ShowStarted += ShowAnimationStart;
        _uiView.ShowFinished += ShowAnimationComplete;
        if (_uiView.StartsOnScreen)
        {
            ShowAnimationStart();
            ShowAnimationComplete();
        }
        _uiView.HideStarted += HideAnimationStart;
        _uiView.HideFinished += HideAnimationComplete;

        foreach (var place in _registeredStaticTransforms)
            if (!_registeredTransforms.TryAdd(place.Name, place.ObjectTransform))
                VantorLog.LogError(
                    LogCategory.UI,
                    $"Try to register static RectTransform with same name {place.Name}. UI view <{ViewName}>"
                );
        _trackedPrefabSpawners.AddRange(Object.GetDown<IPrefabSpawner>());
        foreach (var spawner in _trackedPrefabSpawners)
        {
            spawner.RegisterTransform += RegisterTransform;
            spawner.UnregisterTransform += UnregisterTransform;
        }
    }

    float PanelY =>
        UiSpace.IsTall && _transformForAnimation?.Object.Get<TallPlace>() is { } tall
            ? tall.Place.Position.Y
            : _defaultYPosition ?? 0;

    /// <summary>A popup needs no more room than its panel, so it can be larger than a screen in a small window.</summary>
    void AskForRoom()
    {
        bool isPopup = DepthLevel == DepthLevels.PopupWindow;
        if (!isPopup || _transformForAnimation is not { } panel || panel.AnchorMin != panel.AnchorMax)
            return;
        var shift = panel.AnchoredPosition with { Y = _defaultYPosition ?? 0 };
        var needed = panel.Size + 2 * Vector2.Abs(shift) + new Vector2(RoomAroundPanels);
        if (Get<Room>() is { } room && room.Needed == UiSpace.Reference)
            room.Needed = Vector2.Min(needed, UiSpace.Reference);
    }

    protected override void OnEnabled()
    {
        // Twice the same handler counts once.
        Channel.Add<PrepareHideViewMessage>(OnPrepareHide);
    }

    protected override void Destroyed()
    {
        StopListening();
        // The window's scene may go while screens change. This tells them not to wait for the window any more.
        if (_viewState == ViewState.Showing)
            Channel.Send(new ViewFailedMessage(ViewName));
        if (_viewState == ViewState.Hiding)
            Channel.Send(new ViewHideMessage(false, _uiView));
        _waitTransforms.Clear();
        foreach (var spawner in _trackedPrefabSpawners)
            spawner.ClearTransform();
        Channel.Remove<PrepareHideViewMessage>(OnPrepareHide);
        Channel.Remove<EnterNodeMessage>(OnEnterNodeMessageReceive);
        Channel.Remove<PrepareShowViewMessage>(OnPrepareShow);
        _gameMessenger?.Unsubscribe<NodeTransitionSignal>(OnNodeTransitionComplete);
        _gameMessenger?.Unsubscribe<ClearHiddenUISignal>(ClearHiddenUI);
        _gameMessenger?.Unsubscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        OnDestroyView?.Invoke(this);
    }

    void ClearHiddenUI(ClearHiddenUISignal signal)
    {
        if (DestroyWhenLowMemory && !Object.ActiveInHierarchy)
            DestroyEvent?.Invoke(this);
    }

    // ---- what the navigation says ----

    protected virtual void OnLocalizationUpdate(LocalizationUpdateSignal signal) { }

    protected virtual void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (!message.isStarted)
            return;
        IsCovered = !IsUsedBy(message.Node);
        if (IsCovered)
            return;
        IsReturn = message.IsReturn;
        ComesFrom = message.PreviousNode?.Name;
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
            Clock.Next(EndTransition, this);
    }

    bool IsUsedBy(KorvoUIScreenNode node) => _uiView && node != null && node.UsedViews.Exists(v => v.Name == ViewName);

    /// <summary>A screen or popup with this window has been entered.</summary>
    protected virtual void OnFocused() { }

    void EndTransition()
    {
        var leadOn = _leadOn;
        _leadOn = null;
        if (leadOn == null)
            OnTransitionEnd();
        else
            leadOn();
    }

    /// <summary>The whole change of screens is over, and this window leads on to no other.</summary>
    protected virtual void OnTransitionEnd() { }

    /// <summary>
    /// Raises the message when the next change of screens is over. So a popup can ask the screen below for another
    /// screen, and close.
    /// </summary>
    protected void LeadOnTo(string message) => LeadOn(() => Raise(message));

    /// <summary>Does this when the next change of screens is over, where a message alone is not enough.</summary>
    protected void LeadOn(Action leadOn) => _leadOn = leadOn;

    /// <summary>The player is here: he has not gone on, and nothing has opened over the window.</summary>
    protected bool IsOpen => IsAlive && _viewState is ViewState.Showing or ViewState.Visible && !IsCovered;

    /// <summary>
    /// Leaves this window, when an answer has come and there is nothing more to do here. A player who has gone on
    /// meanwhile, or over whose window a popup has opened, stays where he is, and his way back no longer leads here.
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

    /// <summary>True if the window has used the press of the back button, so that nothing else happens.</summary>
    public virtual bool HandleBackButton() => false;

    // ---- what it listens to while it is shown ----

    /// <summary>Does this at every message of that name, until the window hides.</summary>
    protected void Listen(string message, Action action) => WhileShown(_uiMessenger.Subscribe(message, _ => action()));

    /// <summary>Does this at every such signal, until the window hides.</summary>
    protected void Listen<T>(Action<T> action)
        where T : IGameSignal => WhileShown(_gameMessenger.Subscribe(action));

    /// <summary>Disposes of a subscription or a timer when the window hides.</summary>
    protected void WhileShown(IDisposable subscription) => WhenHidden(() => subscription?.Dispose());

    /// <summary>
    /// Does this once, when the window hides or is destroyed. It ends what must not outlast this showing.
    /// </summary>
    protected void WhenHidden(Action end) => _whenHidden += end;

    /// <summary>
    /// Most windows stop listening as soon as another screen takes their place. True for one that listens until it
    /// fades.
    /// </summary>
    protected virtual bool ListensUntilItFades => false;

    protected internal void StopListening()
    {
        var ends = _whenHidden;
        _whenHidden = null;
        Faults.Raise(ends, $"{Name} stops listening");
    }

    // ---- showing ----

    void OnPrepareShow(PrepareShowViewMessage message)
    {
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
        SetDataActive(true);
        Channel.Send(new ViewShowMessage(true, _uiView));
        PlayAdditionalShowAnimation();
        ShowStarted?.Invoke();
    }

    protected virtual void PlayAdditionalShowAnimation() =>
        MovePanel(PanelY, 1, _uiView.ShowTime, () => _wingsAnimationComponent.PlayShowAnimation());

    protected virtual void ShowAnimationComplete()
    {
        _viewState = ViewState.Visible;
        if (Content)
            Content.BlocksRaycasts = true;
        Channel.Send(new ViewShowMessage(false, _uiView));
    }

    // ---- hiding ----

    void OnPrepareHide(PrepareHideViewMessage message)
    {
        if (message.ViewName == Name)
            PrepareHide();
    }

    protected virtual void PrepareHide()
    {
        if (!ListensUntilItFades)
            StopListening();
        Channel.Send(new ViewHideMessage(true, _uiView));
        SetDataActive(false);
        if (Content)
            Content.BlocksRaycasts = false;
        RaiseInNextFrame(_raiseEventBeforeHide);
    }

    protected virtual void HideAnimationStart()
    {
        StopListening();
        _viewState = ViewState.Hiding;
        PlayAdditionalHideAnimation();
        HideStarted?.Invoke();
    }

    protected virtual void PlayAdditionalHideAnimation() =>
        MovePanel(HiddenYPosition, 0, _uiView.HideTime, () => _wingsAnimationComponent.PlayHideAnimation(null));

    protected virtual void HideAnimationComplete()
    {
        _viewState = ViewState.Hidden;
        Channel.Send(new ViewHideMessage(false, _uiView));
        RaiseInNextFrame(_raiseEventAfterHide);
        if (DestroyWhenHidden)
        {
            _animationSequence?.Kill();
            DestroyEvent?.Invoke(this);
        }
        else if (_uiView.DisableWhenHidden)
        {
            Channel.Remove<PrepareHideViewMessage>(OnPrepareHide);
        }
    }

    /// <summary>Tells the other screens, and the navigation if it leads anywhere.</summary>
    protected void Raise(string message) => _uiMessenger.Raise(message);

    void RaiseInNextFrame(List<string> messages)
    {
        foreach (string name in messages)
            if (!string.IsNullOrEmpty(name))
                Clock.Next(() => Raise(name));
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

    // ---- a spinner until the content has come ----

    void HideContentWhileLoading()
    {
        if (!Content || !Waiter)
            return;
        FindLoaders();
        ShowContent(_loaders.Count == 0);
        if (_loaders.Count > 0)
            Clock.After(LoadPatience, StopWaiting, this, unscaled: true);
    }

    // Rules on the data hide parts of the window only after it was created; those load nothing either.
    protected override void Started()
    {
        foreach (var loader in _loaders.ToArray())
            if (IsHidden(loader))
                OnLoaded(loader);
    }

    static bool IsHidden(ILoaderWaiter loader) => loader is Component { Object.ActiveInHierarchy: false };

    void FindLoaders()
    {
        foreach (var loader in Object.GetDown<ILoaderWaiter>())
        {
            // What is hidden loads nothing until it is seen.
            if (IsHidden(loader) || !loader.IsNeedWaitLoad || loader.IsLoaded || _loaders.Contains(loader))
                continue;
            _loaders.Add(loader);
            loader.OnLoaded += OnLoaded;
        }
    }

    void OnLoaded(ILoaderWaiter loader)
    {
        loader.OnLoaded -= OnLoaded;
        if (!_loaders.Remove(loader) || _loaders.Count > 0)
            return;
        FindLoaders();
        if (_loaders.Count == 0)
            ShowContent(true);
    }

    void StopWaiting()
    {
        if (_loaders.Count == 0)
            return;
        VantorLog.LogError(
            LogCategory.UI,
            $"{Name} shows itself without {string.Join(", ", _loaders.Select(l => (l as Component)?.Name ?? l.GetType().Name))}."
        );
        foreach (var loader in _loaders)
            loader.OnLoaded -= OnLoaded;
        _loaders.Clear();
        ShowContent(true);
    }

    void ShowContent(bool isLoaded)
    {
        Content.Alpha = isLoaded ? 1 : 0;
        Waiter.Object.SetActive(!isLoaded);
    }

    // ---- places that others find by name ----

    public RectTransform GetTransform(string name) =>
        name == null ? null : _registeredTransforms.GetValueOrDefault(name);

    /// <summary>
    /// Calls back with the place of that name, now or when there is one. Only the last to wait for a name is called.
    /// </summary>
    public void WaitTransform(string name, Action<RectTransform> callback)
    {
        if (GetTransform(name) is { } known)
            callback?.Invoke(known);
        else if (!string.IsNullOrEmpty(name))
            _waitTransforms[name] = callback;
    }

    void RegisterTransform(string name, RectTransform transform)
    {
        _registeredTransforms[name] = transform;
        if (_waitTransforms.Remove(name, out var callback))
            callback?.Invoke(transform);
    }

    void UnregisterTransform(string name) => _registeredTransforms.Remove(name);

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

    /// <summary>Draws the window, and all that follows it, at its depth.</summary>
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
