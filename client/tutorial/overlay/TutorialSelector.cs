namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;

/// <summary>A frame around the object that the player should press. It follows the object and its size.</summary>
public sealed class TutorialSelector : Component
{
    [Authored("button")]
    TapArea _selectorButton;

    [Authored("frame")]
    RectTransform _innerObject;

    [Authored("hole")]
    RectTransform _maskObject;

    /// <summary>
    /// The part that stays bright when the rest is darkened: the hole or, if the frame is a circle, the circle around
    /// it.
    /// </summary>
    [Authored("cut")]
    RectTransform _cut;

    /// <summary>Darkens the whole window, except for the hole.</summary>
    [Authored("darkness")]
    Veil _maskParent;

    [Authored("bubble")]
    TutorialBubble _tutorialBubble;

    /// <summary>The radius of the hole's corners, as a fraction of the hole's shorter side.</summary>
    [Authored("round")]
    float _holeRound;

    [Authored("margin")]
    float _holeMargin;

    readonly ScrollWatcher _scrolled = new();
    TutorialObject _overlay;
    SceneObject _currentSelectionObject;
    Vector2 _shownPlace;
    Vector2 _shownSize;
    Vector2 _overrideSize;

    public event Action<SceneObject> OnSelectorPointerDown;
    public event Action<SceneObject> OnSelectorPointerUp;
    public event Action<SceneObject> OnSelectorClick;

    /// <summary>Whether the framed object is visible and not covered.</summary>
    public bool IsSeen => _innerObject.Object.ActiveInHierarchy;
    public bool IsButtonVisible => _selectorButton.Object.ActiveInHierarchy;

    protected override void Created()
    {
        _overlay = Object.GetComponentInParent<TutorialObject>();
        _selectorButton.Pressed += () => OnSelectorPointerDown?.Invoke(_selectorButton.Object);
        _selectorButton.Released += () => OnSelectorPointerUp?.Invoke(_selectorButton.Object);
        _selectorButton.Clicked += () => OnSelectorClick?.Invoke(_selectorButton.Object);
    }

    public void SetSelectionObject(SceneObject selectionObj)
    {
        if (!selectionObj)
            return;
        _currentSelectionObject = selectionObj;
        _overrideSize = default;
        OverlayPosition.BringIntoView(selectionObj);
        Place();
    }

    /// <summary>
    /// Sets a frame size that differs from the object's, until the next object is set. 0, 0 has no effect.
    /// </summary>
    public void SetOverrideSize(Vector2 overrideSize)
    {
        if (overrideSize.LengthSquared() < 1e-10f)
            return;
        _overrideSize = overrideSize;
        Resize();
    }

    /// <param name="text">The localization key of the text in the bubble. If it is empty, there is no bubble.</param>
    public void SetBubble(string text, TutorialBubble.BubblePosition bubblePosition)
    {
        _tutorialBubble.Object.SetActive(!string.IsNullOrEmpty(text));
        if (string.IsNullOrEmpty(text))
            return;

        _tutorialBubble.SetText(text.Translate(showUnfoundKey: true));
        _tutorialBubble.UpdateBubblePosition(bubblePosition);
    }

    public void UpdateButtonVisible(bool isVisible) => _selectorButton.Object.SetActive(isVisible);

    public void ShowMask() => _maskParent.CutHole(_cut, _holeRound, _holeMargin);

    public void HideMask() => _maskParent.CloseHole();

    // Windows move and grow while they open, and the player can resize the game's window.
    protected override void LateFrame()
    {
        bool isOutOfView = _scrolled.UpdateIsOutOfView(_currentSelectionObject);
        // The overlay's IsSeen is also false if the object no longer exists.
        _innerObject.Object.SetActive(!isOutOfView && _overlay.IsSeen(_currentSelectionObject));
        if (!_currentSelectionObject)
            return;

        bool hasMoved = OverlayPosition.GetPivot(_currentSelectionObject) != _shownPlace;
        bool hasGrown = OverlayPosition.GetSize(_currentSelectionObject) != _shownSize;
        if (hasMoved || hasGrown)
            Place();
    }

    void Place()
    {
        _shownPlace = OverlayPosition.GetPivot(_currentSelectionObject);
        _shownSize = OverlayPosition.GetSize(_currentSelectionObject);

        var rect = Object.Rect;
        rect.AnchoredPosition = _shownPlace;
        if (_currentSelectionObject.Rect != null) // An object in the world has no size, so it needs SetOverrideSize.
        {
            rect.Pivot = _currentSelectionObject.Rect.Pivot;
            rect.SizeDelta = _shownSize;
        }

        Resize();
    }

    void Resize()
    {
        var size = _overrideSize == default ? Object.Rect.Size : _overrideSize;
        Resize(_innerObject, size);
        Resize(_maskObject, size);
    }

    static void Resize(RectTransform part, Vector2 size)
    {
        part.AnchoredPosition = default;
        part.SizeDelta = size;
    }
}
