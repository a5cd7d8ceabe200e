namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.GameInput.Raycast;
using Korvo.Logging;
using Korvo.UI;

/// <summary>
/// The overlay over all windows during a tutorial. It blocks taps on all objects except the named ones, frames the
/// object to press while the rest is darkened, and shows a hand that demonstrates what to do. In names, the frame is
/// called selector.
/// </summary>
public sealed class TutorialObject : InstantiationNotifier<TutorialObject>
{
    public enum SelectorType
    {
        Circle = 0,

        /// <summary>A square.</summary>
        Squad = 1,
        Button = 2,
    }

    public enum BlockerType
    {
        General = 0,
        Battle = 1,
    }

    /// <summary>Objects with this in their name receive taps for the button that contains them.</summary>
    const string CatcherName = "Catcher";

    /// <summary>Objects with exactly this name also receive presses and releases for their button.</summary>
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
    readonly PassedTouch _touch = new();
    readonly TargetVisibility _visibility = new();
    RaycastController _raycastController;
    SpecialReactiveProperty<Fader> _fader;
    BackButton _backButton;
    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    NotificationController _notifications;
    BackButton.InputMode _backButtonInputMode = BackButton.InputMode.KeyCode;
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

    protected override void Created() => Channel.AddHandler<EnterNodeMessage>(_visibility.OnEnterNode);

    protected override void Started() => Deactivate();

    protected override void Destroyed() => Channel.RemoveHandler<EnterNodeMessage>(_visibility.OnEnterNode);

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

    /// <param name="isDeactivate">
    /// If false, activates the back button again, with the mode that it had before. No other class deactivates it.
    /// </param>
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

    /// <summary>
    /// Whether a hint can point at the object. The object must be active and not covered. A button must also be
    /// enabled. False while the whole UI is hidden, such as at the opening of the city.
    /// </summary>
    public bool IsSeen(SceneObject target) =>
        target
        && target.ActiveInHierarchy
        && target.GetComponent<Button>() is not { Interactable: false }
        && _sceneCanvas.Value.OrNull()?.GetComponent<CanvasGroup>() is not { Alpha: < 1 }
        && !_visibility.IsCovered(target);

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
        var button = FindAllowedButton(isTap: true);
        if (button != null)
        {
            if (!_ignoreButtonAction)
                _touch.Click(button);
        }
        else if (IsAnyButtonAllowed())
        {
            // Explains to the player why his tap has no effect. The screen may not be darkened.
            _notifications.ShowToast("tutor.first_this");
        }
        else
        {
            RemoveBlocker(); // Otherwise the player could not do anything.
        }
    }

    public void OnBlockerDown()
    {
        var button = FindAllowedButton(isTap: false);
        if (button == null)
            return;

        _lastClickedObject = button;
        _lastClickPosition = PlayerInput.Pointer;
        _touch.Press(button);
    }

    public void OnBlockerUp()
    {
        // The pressed button is released where it was pressed, even if the pointer has left it.
        if (_lastClickedObject)
            _touch.Release(_lastClickedObject, _lastClickPosition);
        _lastClickedObject = null;

        // The pointer may have moved to another button. If not, the second release has no effect.
        var button = FindAllowedButton(isTap: false);
        if (button != null)
            _touch.Release(button, PlayerInput.Pointer);
    }

    /// <summary>
    /// Returns the frontmost button under the pointer that the player can press in spite of the blocker.
    /// </summary>
    /// <param name="isTap">True for a tap; false for a press or a release.</param>
    Button FindAllowedButton(bool isTap)
    {
        foreach (var hit in _raycastController.RaycastsHit)
        {
            var button = GetAllowedButton(hit.transform.Object, isTap);
            if (button != null)
                return button;
        }
        return null;
    }

    Button GetAllowedButton(SceneObject touched, bool isTap)
    {
        bool isPartOfButton = isTap ? touched.Name.Contains(CatcherName) : touched.Name == ClickCatcherName;
        if (isPartOfButton)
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
        return canPressHighlight || Canvas.GraphicsInDrawOrder.Exists(CanPressThroughBlocker);
    }

    bool CanPressThroughBlocker(Graphic graphic) =>
        GetAllowedButton(graphic.Object, isTap: true) is { IsInteractable: true } button
        && _visibility.IsInFront(button, overlay: Transform);

    // ---- highlight ----

    /// <summary>Sets the button that is pressed when the player taps on the highlight.</summary>
    public void AddWaitingButton(Button button) => _clickWaiterButton = button;

    public void RemoveWaitingButton() => _clickWaiterButton = null;

    /// <param name="overrideSize">The size of the frame; 0, 0 for the size of the object.</param>
    /// <param name="localKey">The localization key of the text beside the frame; empty for none.</param>
    /// <param name="showBlocker">Whether to darken everything else. This requires an active blocker.</param>
    /// <param name="showBlockerButton">Whether touches on the highlight reach the waiting button.</param>
    /// <param name="ignoreButtonAction">
    /// If true, the buttons that can be pressed only look pressed. A tap on them has no effect until the next call.
    /// </param>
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
    /// <param name="hideSelector">Despite its name, whether the darkness around the frame disappears, too.</param>
    public void HideSelector(bool hideSelector, string tutorName)
    {
        if (!_currentSelector || tutorName != _lastTutorName)
            return;
        _currentSelector.Object.SetActive(false);

        // The highlighted object stays bright until the darkness has faded out, or until another frame cuts its own hole.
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
            _touch.Press(_clickWaiterButton);
    }

    void OnSelectorUp(SceneObject selector)
    {
        if (_clickWaiterButton)
            _touch.Release(_clickWaiterButton, PlayerInput.Pointer);
    }

    void OnSelectorClick(SceneObject selector)
    {
        if (_clickWaiterButton && !_ignoreButtonAction)
            _touch.Click(_clickWaiterButton);
    }
}
