namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Logging;
using Korvo.UI;

/// <summary>
/// The overlay over all windows during a tutorial. It blocks taps on all objects except the named ones, frames the
/// object to press while the rest is darkened, and shows a hand that demonstrates what to do.
/// </summary>
public sealed class TutorialObject : InstantiationNotifier<TutorialObject>
{
    public enum SelectorType
    {
        Circle = 0,
        Squad = 1,
        Button = 2,
    }

    public enum BlockerType
    {
        General = 0,
        Battle = 1,
    }

    /// <summary>
    /// The popup for dialogue hints. The screen below it is not treated as covered, because the hint is about that
    /// screen.
    /// </summary>
    const string HintNode = "DialogHintPopupNode";

    /// <summary>Objects with this in their name receive taps for the button that contains them.</summary>
    const string CatcherName = "Catcher";

    /// <summary>Only objects with exactly this name also receive presses and releases for their button.</summary>
    const string ClickCatcherName = "ClickCatcher";
    const float Darkness = 0.75f;
    const float FadeTime = 0.25f;

    [Authored("blocker")]
    Veil _blocker;

    [Authored("battleBlocker")]
    SceneObject _battleBlocker;

    [Authored("hand")]
    TutorialHandPointer _tutorialHandPointer;

    [Authored("circle")]
    TutorialSelector _circleSelector;

    [Authored("squad")]
    TutorialSelector _squadSelector;

    [Authored("button")]
    TutorialSelector _buttonSelector;

    /// <summary>The objects that can always be pressed, because the player must be able to ask for help.</summary>
    readonly string[] _additionalBlockerIgnoreObjects = ["HelpshiftButton", "HelpshiftButton_Link"];

    /// <summary>Names of the objects that can be pressed in spite of the blocker.</summary>
    readonly List<string> _ignoreBlockObjects = [];
    readonly PointerEvent _touch = new();
    readonly List<UiHit> _hits = [];
    RaycastController _raycastController;
    SpecialReactiveProperty<Fader> _fader;
    BackButton _backButton;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    NotificationController _notifications;
    BackButton.InputMode _backButtonInputMode = BackButton.InputMode.KeyCode;

    /// <summary>The windows of the open popup; null if there is none.</summary>
    List<ViewRef> _popupViews;
    TutorialSelector _currentSelector;
    Vector2 _lastClickPosition;
    Button _lastClickedObject;
    Button _clickWaiterButton;
    string _lastTutorName = "";
    bool _ignoreButtonAction;
    bool _isBlockShowed;
    Tween _blockerFadeAnimation;

    public TutorialHandPointer HandPointer => _tutorialHandPointer;

    [Inject]
    void Construct(
        RaycastController raycastController,
        SpecialReactiveProperty<Fader> fader,
        BackButton backButton,
        SpecialReactiveProperty<SceneCanvas> sceneCanvas,
        NotificationController notifications
    )
    {
        _raycastController = raycastController;
        _fader = fader;
        _backButton = backButton;
        _sceneCanvas = sceneCanvas;
        _notifications = notifications;
    }

    protected override void Created() => Channel.AddHandler<EnterNodeMessage>(OnEnterNode);

    protected override void Started() => Deactivate();

    protected override void Destroyed() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    public void Activate(bool deactivateBackButton)
    {
        EngineConsole.Write("TUTOR_DEBUG: Activate");
        Object.SetActive(true);
        DeactivateBackButton(deactivateBackButton);
        ClearIgnoreBlocker();
    }

    public void Deactivate()
    {
        EngineConsole.Write("TUTOR_DEBUG: Deactivate");
        Object.SetActive(false);
        DeactivateBackButton(isDeactivate: false);
        ClearIgnoreBlocker();
    }

    /// <param name="isDeactivate">If false, activates the back button again, with the mode that it had before.</param>
    public void DeactivateBackButton(bool isDeactivate)
    {
        if (!isDeactivate)
        {
            _backButton.Mode = _backButtonInputMode;
            return;
        }

        bool isActive = _backButton.Mode != BackButton.InputMode.None;
        if (isActive)
        {
            _backButtonInputMode = _backButton.Mode;
            _backButton.Mode = BackButton.InputMode.None;
        }
    }

    [Unused]
    public void ShowFader(float duration) => _fader.Value?.Show(duration, null);

    [Unused]
    public void HideFader(float duration) => _fader.Value?.Hide(duration, null);

    // ---- visibility ----

    /// <summary>Whether the overlay is pointing at something.</summary>
    public bool IsPointing =>
        IsActiveAndEnabled
        && (
            _tutorialHandPointer.GetComponent<CanvasGroup>().Alpha > 0
            || _currentSelector.OrNull() is { IsActiveAndEnabled: true, IsSeen: true }
        );

    void OnEnterNode(EnterNodeMessage message) =>
        _popupViews = message.Node is KorvoUIPopupNode { Name: not HintNode } popup ? popup.UsedViews : null;

    /// <summary>
    /// Whether a hint can point at the object. The object must be active and not covered. A button must also be
    /// enabled. False while the clouds hide the UI.
    /// </summary>
    public bool IsSeen(SceneObject target) =>
        target
        && target.ActiveInHierarchy
        && target.GetComponent<Button>() is not { Interactable: false }
        && _sceneCanvas.Value.OrNull()?.GetComponent<CanvasGroup>() is not { Alpha: < 1 }
        && !IsCovered(target);

    bool IsCovered(SceneObject target)
    {
        var window = target.GetComponentInParent<BaseWindow>();
        if (_popupViews != null && window && !IsInPopup(window))
            return true;

        // Windows are compared by depth, because panels such as the side menu open without a navigation message. An
        // object in the world has the depth of a screen.
        int ownDepth = window ? window.TotalDepth : (int)DepthLevels.StandardWindow;
        int maxDepth = (int)(_popupViews == null ? DepthLevels.PopupWindow : DepthLevels.Tooltip);
        UiInput.RaycastAll(OverlayPosition.GetCenter(target) * UiSpace.Scale, _hits);
        foreach (var hit in _hits)
        {
            var other = hit.Object.GetComponentInParent<BaseWindow>();
            if (other != null && other.TotalDepth > ownDepth && other.TotalDepth < maxDepth)
                return true;
        }
        return false;
    }

    bool IsInPopup(BaseWindow window)
    {
        foreach (var view in _popupViews)
        {
            if (view.Name == window.ViewName)
                return true;
        }
        return false;
    }

    // ---- blocker ----

    /// <param name="blockerIgnore">
    /// The names of objects that can still be pressed, in addition to those of earlier calls.
    /// </param>
    public void SetBlocker(BlockerType blockerType, List<string> blockerIgnore)
    {
        _blocker.Color = new(0, 0, 0, 0); // Transparent, until FadeBlocker darkens it.
        _blocker.Object.SetActive(blockerType == BlockerType.General);
        _battleBlocker.SetActive(blockerType == BlockerType.Battle);
        _ignoreBlockObjects.AddRange(blockerIgnore ?? []);
        _ignoreBlockObjects.AddRange(_additionalBlockerIgnoreObjects);
    }

    public void RemoveBlocker()
    {
        _blocker.Object.SetActive(false);
        _battleBlocker.SetActive(false);
        ClearIgnoreBlocker();
    }

    public void ClearIgnoreBlocker() => _ignoreBlockObjects.Clear();

    public void OnBlockerClick()
    {
        var button = FindAllowedButton(isPartOfButton: IsCatcher);
        if (button != null)
        {
            if (!_ignoreButtonAction)
                Click(button);
        }
        else if (IsAnyButtonAllowed())
        {
            // Explains to the player why his tap has no effect, because the screen is not darkened.
            _notifications.ShowToast("tutor.first_this");
        }
        else
        {
            RemoveBlocker(); // Otherwise the player could not do anything.
        }
    }

    public void OnBlockerDown()
    {
        var button = FindAllowedButton(isPartOfButton: IsClickCatcher);
        if (button == null)
            return;

        _lastClickedObject = button;
        _lastClickPosition = Device.Pointer;
        Press(button);
    }

    public void OnBlockerUp()
    {
        if (_lastClickedObject)
            Release(_lastClickedObject, _lastClickPosition);
        _lastClickedObject = null;

        // The pointer may have moved to another button. If not, the second release has no effect.
        var button = FindAllowedButton(isPartOfButton: IsClickCatcher);
        if (button != null)
            Release(button, Device.Pointer);
    }

    static bool IsCatcher(string name) => name.Contains(CatcherName);

    static bool IsClickCatcher(string name) => name == ClickCatcherName;

    /// <summary>
    /// Returns the frontmost button under the pointer that the player can press in spite of the blocker.
    /// </summary>
    /// <param name="isPartOfButton">
    /// Whether an object with this name only receives taps for its parent, the button.
    /// </param>
    Button FindAllowedButton(Func<string, bool> isPartOfButton)
    {
        foreach (var hit in _raycastController.RaycastsHit)
        {
            var button = GetAllowedButton(hit.transform.Object, isPartOfButton);
            if (button != null)
                return button;
        }
        return null;
    }

    Button GetAllowedButton(SceneObject touched, Func<string, bool> isPartOfButton)
    {
        if (isPartOfButton(touched.Name))
            touched = touched.Transform.Parent?.Object;

        bool isAllowed = touched && _ignoreBlockObjects.Contains(touched.Name);
        return isAllowed ? touched.GetComponent<Button>() : null;
    }

    /// <summary>
    /// True if the player can press at least one button. If not, the blocker is removed, because the object for which
    /// the tutorial waits has disappeared or is covered.
    /// </summary>
    bool IsAnyButtonAllowed()
    {
        bool canPressHighlight =
            _currentSelector is { IsActiveAndEnabled: true, IsButtonVisible: true }
            && _clickWaiterButton is { IsInteractable: true };
        return canPressHighlight
            || Canvas.GraphicsInDrawOrder.Exists(graphic =>
                GetAllowedButton(graphic.Object, IsCatcher) is { IsInteractable: true } button && IsInFront(button)
            );
    }

    /// <summary>Whether only this overlay covers the centre of the button.</summary>
    bool IsInFront(Button button)
    {
        var center = button.Transform.ToWorld(new(button.Object.Rect.Rect.Center, 0));
        UiInput.RaycastAll(UiSpace.ToScreen(center), _hits);
        var first = _hits.Find(hit => !hit.Object.Transform.IsChildOf(Transform)).Graphic;
        return first != null && first.Transform.IsChildOf(button.Transform);
    }

    // ---- highlight ----

    /// <summary>Sets the button that is pressed when the player taps on the highlight.</summary>
    public void AddWaitingButton(Button button) => _clickWaiterButton = button;

    public void RemoveWaitingButton() => _clickWaiterButton = null;

    /// <param name="overrideSize">The size of the frame; 0, 0 for the size of the object.</param>
    /// <param name="localKey">The localization key of the text beside the frame; empty for none.</param>
    /// <param name="showBlocker">Whether to darken everything else. This requires an active blocker.</param>
    /// <param name="showBlockerButton">Whether a tap on the highlight presses the waiting button.</param>
    /// <param name="tutorName">The name of the tutorial. Only the same name can hide the frame.</param>
    public void SetSelector(
        SelectorType selectorType,
        SceneObject selectionObject,
        Vector2 overrideSize,
        string localKey,
        bool showBlocker,
        bool showBlockerButton,
        TutorialBubble.BubblePosition bubblePosition,
        bool ignoreButtonAction,
        string tutorName = ""
    )
    {
        HideSelector(_isBlockShowed, _lastTutorName);
        _lastTutorName = tutorName;
        _ignoreButtonAction = ignoreButtonAction;
        _isBlockShowed = showBlocker;
        _currentSelector = selectorType switch
        {
            SelectorType.Circle => _circleSelector,
            SelectorType.Squad => _squadSelector,
            SelectorType.Button => _buttonSelector,
            _ => null,
        };
        if (!_currentSelector)
            return;

        _currentSelector.Object.SetActive(true);
        _currentSelector.SetSelectionObject(selectionObject);
        _currentSelector.SetOverrideSize(overrideSize);
        _currentSelector.SetBubble(localKey, bubblePosition);
        _currentSelector.UpdateButtonVisible(showBlockerButton);
        if (showBlocker)
        {
            FadeBlocker(Darkness);
            _currentSelector.ShowMask();
        }

        _currentSelector.OnSelectorPointerDown += OnSelectorDown;
        _currentSelector.OnSelectorPointerUp += OnSelectorUp;
        _currentSelector.OnSelectorClick += OnSelectorClick;
    }

    /// <summary>Hides the frame, unless another tutorial has shown it.</summary>
    /// <param name="hideSelector">Despite its name, whether to remove the darkness, too.</param>
    public void HideSelector(bool hideSelector, string tutorName)
    {
        if (!_currentSelector || tutorName != _lastTutorName)
            return;
        _currentSelector.Object.SetActive(false);

        // The highlighted object stays bright until the darkness has faded out.
        bool isDarknessRemoved = hideSelector;
        if (isDarknessRemoved)
            FadeBlocker(0).OnComplete(_currentSelector.HideMask);
        else
            _currentSelector.HideMask();

        _currentSelector.OnSelectorPointerDown -= OnSelectorDown;
        _currentSelector.OnSelectorPointerUp -= OnSelectorUp;
        _currentSelector.OnSelectorClick -= OnSelectorClick;
    }

    Tween FadeBlocker(float alpha)
    {
        _blockerFadeAnimation?.Kill();
        _blockerFadeAnimation = _blocker.FadeTo(alpha, FadeTime).Unscaled();
        return _blockerFadeAnimation;
    }

    void OnSelectorDown(SceneObject selector)
    {
        if (_clickWaiterButton)
            Press(_clickWaiterButton);
    }

    void OnSelectorUp(SceneObject selector)
    {
        if (_clickWaiterButton)
            Release(_clickWaiterButton, Device.Pointer);
    }

    void OnSelectorClick(SceneObject selector)
    {
        if (_clickWaiterButton && !_ignoreButtonAction)
            Click(_clickWaiterButton);
    }

    // ---- passing on touches, so that buttons react with all effects and sounds ----

    void Press(Button button) =>
        SendPointerEvent<IPointerDown>(button, Device.Pointer, static (part, e) => part.OnPointerDown(e));

    void Release(Button button, Vector2 at) =>
        SendPointerEvent<IPointerUp>(button, at, static (part, e) => part.OnPointerUp(e));

    void Click(Button button) =>
        SendPointerEvent<IPointerClick>(button, Device.Pointer, static (part, e) => part.OnPointerClick(e));

    void SendPointerEvent<T>(Button button, Vector2 at, Action<T, PointerEvent> call)
        where T : class
    {
        _touch.PressPosition = at;
        _touch.Position = at;
        _touch.PressTarget = button.Object;
        _touch.Target = _touch.PressTarget;
        foreach (var part in button.Object.Components.OfType<T>().ToArray())
            Faults.RunSafely(() => call(part, _touch));
    }
}
