namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The panel of a tooltip. It fades in and out in front of all windows, is as large as its content, and reports when it
/// must be positioned again.
/// </summary>
public sealed class TooltipWidget : Component, IClosedByBack
{
    const float FadeTime = 0.25f;
    const float ShowDelay = 0.05f;
    const float TailLength = 18;

    /// <summary>How far the tooltip can move before it hides, in world units of the interface.</summary>
    const float MaxMovement = 0.2f;

    [Authored("canvas")]
    Canvas _widgetCanvas;

    [Authored("group")]
    CanvasGroup _canvaGroup;

    [Authored("content")]
    RectTransform _content;

    /// <summary>
    /// The arrows for the two sides on which the tooltip can be. A tooltip with a bubble has none, because the bubble
    /// draws its own tail.
    /// </summary>
    [Unused, Optional]
    RectTransform _pointerMain,
        _pointerMirrored;

    [Authored, Optional]
    Box _bubble;

    [Authored]
    bool _disableAutoShow;

    [Unused]
    bool _instantAnimation;

    [Unused]
    public bool IsNeedVerticaPointerCorrection;

    [Unused]
    public float LowestVerticalCorrectionPoint;

    Vector2 _oldSize;
    Vector3 _oldPos;
    bool _hideInProcess;
    bool _isMirrored;
    bool _isFirstUpdate;
    bool _isShowed;
    Tween _animationSequence;

    public event Action OnHideStarted;
    public event Action OnHideCompleted;
    public event Action<Vector2> OnSizeCorrected;

    public RectTransform PointerMain => _pointerMain;

    [Unused]
    public RectTransform PointerMirrored => _pointerMirrored;
    public bool UpdateWhenPositionChanged { private get; set; }
    public bool HideWhenPositionChanged { private get; set; }

    [Unused]
    public RectTransform GetRootTransform() => _content;

    public bool IsMirrored
    {
        get => _isMirrored;
        set
        {
            _isMirrored = value;
            if (!_pointerMain || !_pointerMirrored)
                return;
            _pointerMirrored.Object.SetActive(value);
            _pointerMain.Object.SetActive(!value);
        }
    }

    bool _isAnimationInProcess => _animationSequence != null;

    protected override void Created()
    {
        _oldPos = Transform.Position;
        _isFirstUpdate = true;
        _canvaGroup.Alpha = 0;
        _widgetCanvas.OverrideSorting = true;
        _widgetCanvas.SortingLayer = DepthLevels.Tooltip.SortingLayer();
    }

    protected override void Started()
    {
        if (!_disableAutoShow)
            TryShow();
    }

    protected override void OnDisabled()
    {
        FinishHide();
        TryHide();
    }

    protected override void Destroyed() => _animationSequence?.Kill();

    // ---- showing and hiding ----

    public void TryShow()
    {
        UiLayout.RebuildNow(_content);
        ApplySize();
        PlayAnimation(show: true);
    }

    /// <summary>Hides the tooltip, unless it is just fading in or out.</summary>
    public void TryHide()
    {
        if (_isAnimationInProcess || !_isShowed)
            return;
        _hideInProcess = true;
        PlayAnimation(show: false);
        OnHideStarted?.Invoke();
    }

    public bool CloseByBack()
    {
        // The player has not asked for a passing tooltip, so the back button must do something else.
        bool isPassing = Object.GetComponentInParent<TooltipOnHover>() is { IsPassing: true };
        if (!_isShowed || isPassing)
            return false;

        _animationSequence?.Kill(); // It may still be fading in.
        TryHide();
        return true;
    }

    /// <summary>Ends a running fade-out at once.</summary>
    public void FinishHide()
    {
        if (_hideInProcess)
            _animationSequence?.Kill();
    }

    public void OnHideComplete()
    {
        _hideInProcess = false;
        OnHideCompleted?.Invoke();
    }

    void PlayAnimation(bool show)
    {
        _isShowed = show;
        _animationSequence?.Kill();
        if (_instantAnimation)
        {
            _canvaGroup.Alpha = show ? 1 : 0;
            OnAnimationEnd();
        }
        else
        {
            _animationSequence = new Sequence()
                .Unscaled()
                .OnEnd(OnAnimationEnd)
                .Insert(show ? ShowDelay : 0, _canvaGroup.FadeTo(show ? 1 : 0, FadeTime, Ease.OutSine));
        }

        void OnAnimationEnd()
        {
            _animationSequence = null;
            if (!show)
                OnHideComplete();
        }
    }

    // ---- size and position ----

    protected override void Frame()
    {
        if (!_hideInProcess)
            CorrectSize();
    }

    void CorrectSize()
    {
        var moved = Vector3.Abs(Transform.Position - _oldPos);
        bool hasMovedAway = Math.Max(moved.X, Math.Max(moved.Y, moved.Z)) > MaxMovement;
        if (!_isFirstUpdate && HideWhenPositionChanged && hasMovedAway)
            TryHide();
        if (!IsAlive)
            return;

        bool followsPosition = UpdateWhenPositionChanged || HideWhenPositionChanged;
        bool hasOtherSize = (_content.Size - _oldSize).LengthSquared() >= 1e-10f;
        if (hasOtherSize || followsPosition && moved.LengthSquared() >= 1e-10f)
            ApplySize();
    }

    void ApplySize()
    {
        _oldSize = _content.Size;
        Object.Rect.SizeDelta = _oldSize;
        _isFirstUpdate = false;
        OnSizeCorrected?.Invoke(_oldSize);
        _oldPos = Transform.Position;
    }

    /// <summary>
    /// Makes the tail of the bubble point at a control, even if the tooltip had to move to stay inside the window.
    /// </summary>
    public void PointAt(RectTransform control)
    {
        if (!_bubble || !control)
            return;

        var bubble = _bubble.Object.Rect.LocalRect;
        var target = control.GetBoundsIn(_bubble.Transform).Center;

        // The tail can only be below or above the bubble.
        bool isBeside = target.Y >= bubble.Bottom && target.Y <= bubble.Top;
        float x = Math.Max(bubble.Left, Math.Min(target.X, bubble.Right));
        float y = target.Y < bubble.Bottom ? bubble.Bottom - TailLength : bubble.Top + TailLength;
        _bubble.Target = isBeside ? null : new(x, y);
    }
}
