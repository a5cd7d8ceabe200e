namespace Korvo.UI;

using System.Numerics;
using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Presentation;

/// <summary>
/// A marker at the edge of the window for something in the city that is off-screen. The marker points at it, and a tap
/// moves the camera there.
/// </summary>
public sealed class BubblePositionDataView : AbstractDataView, IHaveSounds
{
    const string TownScreen = "TownScreenView";
    const float FadeTime = 0.25f;

    /// <summary>The craft slots. An object in the city that is behind them is treated as off-screen.</summary>
    static readonly TransformFindData CraftSlots = new() { ViewName = "CityScreenView", ObjectName = "craft_slots" };

    /// <summary>A transform that follows the object in the city.</summary>
    [Authored("target")]
    RectTransform _targetTransform;

    [Authored("shortcut")]
    SimpleBubbleWidget _bubbleWidget;

    [Authored("sound")]
    EventReference _clickSoundEvent;

    TransformsController _transformsController;
    CameraDirectorCity _cameraDirector;
    GameMessenger _gameMessenger;
    CanvasGroup _shortcutCanvasGroup;
    RectTransform _bubbleViewportRect;
    RectTransform _targetCompareRect;
    IBubbleShortcut _bubbleShortcut;
    bool _isVisible;
    Tween _fade;

    [Inject]
    void Construct(
        TransformsController transformsController,
        CameraDirector cameraDirector,
        GameMessenger gameMessenger
    )
    {
        _transformsController = transformsController;
        _cameraDirector = (CameraDirectorCity)cameraDirector;
        _gameMessenger = gameMessenger;
    }

    RectTransform Shortcut => _bubbleWidget.Object.Rect;

    [Unused]
    public EventReference[] GetEvents() => [_clickSoundEvent];

    protected override void Created()
    {
        _shortcutCanvasGroup = _bubbleWidget.Object.GetOrAddComponent<CanvasGroup>();
        _shortcutCanvasGroup.Alpha = 0;
        _shortcutCanvasGroup.BlocksRaycasts = false;
        _bubbleWidget.Init(OnBubbleClicked);
        base.Created();
    }

    protected override void Started()
    {
        base.Started();
        _targetCompareRect = _transformsController.GetTransform(
            new() { ViewName = TownScreen, ObjectName = "BubbleTrackedArea" }
        );
        _bubbleViewportRect = _transformsController.GetTransform(
            new() { ViewName = TownScreen, ObjectName = "ShortcutsContent" }
        );
        if (_bubbleViewportRect)
            Shortcut.SetParent(_bubbleViewportRect);
    }

    protected override void Destroyed()
    {
        _fade?.Kill();
        _bubbleWidget.OrNull()?.Object.Destroy();
        base.Destroyed();
    }

    protected override void SetOutput(object obj)
    {
        // This object is usually disabled together with its target, so LateFrame would not hide the marker.
        if (obj is IBubbleShortcut shortcut)
            _bubbleShortcut = shortcut;
        else
            SetShortcutVisibility(isVisible: false, isInstant: true);
    }

    protected override void LateFrame()
    {
        bool hasBubble = _bubbleShortcut?.IsBubbleShowed() == true;
        if (!hasBubble || !_targetCompareRect || !_bubbleViewportRect)
        {
            SetShortcutVisibility(isVisible: false, isInstant: true);
            return;
        }

        // How far the target extends beyond the area. If that is less than its own size, a part of it is visible.
        var overhang = _transformsController.GetCorrectionOffset(_targetCompareRect, _targetTransform);
        var size = _targetTransform.Size;
        bool isPartlyVisible = size.X > MathF.Abs(overhang.X) && size.Y > MathF.Abs(overhang.Y);
        SetShortcutVisibility(!isPartlyVisible || IsCovered(), isInstant: false);
        if (!_isVisible && _shortcutCanvasGroup.Alpha == 0)
            return;

        var maxOffset = (_bubbleViewportRect.Size - Shortcut.Size) / 2;
        var position = _bubbleViewportRect.ToLocal(_targetTransform.Position);
        Shortcut.AnchoredPosition = Vector2.Clamp(position.AsVector2(), -maxOffset, maxOffset);
        _bubbleWidget.BackgroundTransform.PointAt(_targetTransform);
    }

    bool IsCovered() =>
        _transformsController.GetTransform(CraftSlots).OrNull() is { } cover
        && cover.LocalRect.Contains(_targetTransform.GetBoundsIn(cover).Center);

    public void SetShortcutVisibility(bool isVisible, bool isInstant)
    {
        if (isVisible == _isVisible)
            return;
        // Changes only BlocksRaycasts, which is enough to ignore clicks. If the group were not interactable, the marker
        // would turn grey while it fades out.
        _shortcutCanvasGroup.BlocksRaycasts = isVisible;
        _isVisible = isVisible;
        _fade?.Kill();
        if (isInstant)
            _shortcutCanvasGroup.Alpha = isVisible ? 1 : 0;
        else
            _fade = _shortcutCanvasGroup.FadeTo(isVisible ? 1 : 0, FadeTime, Ease.OutCubic);
    }

    public void OnBubbleClicked()
    {
        _cameraDirector.ScrollCameraToTargetId(_bubbleShortcut.GetTargetId());
        _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_clickSoundEvent, delay: 0));
    }
}
