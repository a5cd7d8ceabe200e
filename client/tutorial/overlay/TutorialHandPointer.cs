namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>A hand that shows the player what to do. It taps on an object, or drags one object to another.</summary>
public sealed class TutorialHandPointer : Component
{
    const float PressTime = 0.4f;
    const float FadeTime = 0.25f;
    const float DragTime = 2;
    const float DragPause = 3;

    /// <summary>The position of the hand's image when the fingertip touches the target.</summary>
    static readonly Vector2 TouchPosition = new(-99, 48.4f);

    /// <summary>The distance from the fingertip to the centre of the hand.</summary>
    const float HandDistance = 150;

    /// <summary>The minimum distance between the centre of the hand and the edges of the window.</summary>
    const float MinEdgeDistance = 90;

    /// <summary>How far from its centre the hand can touch an object, as a fraction of the object's size.</summary>
    const float MaxTouchOffset = 0.35f;

    [Authored("hand")]
    RectTransform _innerPointerRectTransform;

    /// <summary>A ring that grows where the finger has touched.</summary>
    [Authored("ring")]
    Graphic _ring;
    readonly ScrollWatcher _scrolled = new();
    float _pauseTime = 0.05f;

    [Authored]
    float _moveDistance = 75;
    CanvasGroup _canvasGroup;
    TutorialObject _overlay;
    SceneObject _pointerObject;
    SceneObject _moveObject;
    Vector2 _pointerOffset;
    Vector2 _moveToObjectOffset;
    float _angle;
    string _lastTutorName;
    bool _isNeedTrackObjectPosition;
    bool _isLooped;
    Sequence _clicks;
    Sequence _drags;
    Sequence _animSequence;

    RectTransform Rect => Object.Rect;

    protected override void Created()
    {
        _canvasGroup = GetComponent<CanvasGroup>();
        _overlay = Object.GetComponentInParent<TutorialObject>();
    }

    /// <summary>Sets the object that the hand drags. For a tap, there is none.</summary>
    public void SetPointerObject(SceneObject go)
    {
        _pointerObject = go;
        OverlayPosition.BringIntoView(go);
    }

    /// <summary>Sets the object on which the hand taps, or to which it drags the other one.</summary>
    public void SetMoveObject(SceneObject go)
    {
        _moveObject = go;
        OverlayPosition.BringIntoView(go);
    }

    /// <summary>
    /// Shows taps on the target. If the hand is already tapping there, nothing changes: only the tutorial that has
    /// started the taps can end them.
    /// </summary>
    /// <param name="clickInterval">Has no effect. The time between two taps is always the same.</param>
    public void PlayClickAnimation(
        bool isLooped,
        float clickInterval,
        string tutorName,
        Vector2 moveToObjectOffset,
        float angle
    )
    {
        if (!_moveObject)
            return;

        bool isTapping = _isLooped && _clicks is { IsPlaying: true };
        var goal = CalculateTouch(moveToObjectOffset, angle).At;
        bool isAtGoal = Vector2.DistanceSquared(goal, Rect.AnchoredPosition) < 1e-10f;
        if (isTapping && isAtGoal)
            return;

        Stop();
        _lastTutorName = tutorName;
        _moveToObjectOffset = moveToObjectOffset;
        _isLooped = isLooped;
        _isNeedTrackObjectPosition = true;
        _angle = angle;
        UpdatePosition();

        // Each tap starts and ends with the hand at this distance from the target.
        _innerPointerRectTransform.AnchoredPosition = TouchPosition - new Vector2(0, _moveDistance);
        _clicks ??= CreateClickSequence();
        Play(_clicks);
    }

    /// <summary>Shows repeatedly how to drag from the start object to the target.</summary>
    public void StartHandAnimation(Vector2 pointerOffset, Vector2 moveToObjectOffset, string tutorName)
    {
        Stop();
        _pointerOffset = pointerOffset;
        _moveToObjectOffset = moveToObjectOffset;
        _lastTutorName = tutorName;
        Rect.LocalEuler = default;
        _innerPointerRectTransform.AnchoredPosition = TouchPosition;
        Drag(progress: 0);
        _drags ??= CreateDragSequence();
        Play(_drags);
    }

    /// <summary>Hides the hand, if the tutorial with this name has shown it.</summary>
    public void StopHandAnimation(string tutorName)
    {
        if (tutorName == _lastTutorName)
            Stop();
    }

    void Stop()
    {
        _isNeedTrackObjectPosition = false;
        _isLooped = false;
        _animSequence?.Kill();
        _animSequence = null;
        _ring.RenderAlpha = 0;
        _canvasGroup.Alpha = 0;
    }

    void Play(Sequence sequence)
    {
        _animSequence = sequence;
        sequence.Restart();
    }

    Sequence CreateClickSequence() =>
        new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Append(_innerPointerRectTransform.SlideTo(TouchPosition, PressTime, Ease.InSine))
            .Append(
                _innerPointerRectTransform.SlideTo(
                    TouchPosition - new Vector2(0, _moveDistance),
                    PressTime,
                    Ease.OutSine
                )
            )
            .Insert(PressTime, Tween.Animate(PressTime, AnimateRing))
            .AppendDelay(_pauseTime)
            .OnComplete(() =>
            {
                if (_isLooped)
                    _clicks.Restart();
                else
                    Stop();
            });

    Sequence CreateDragSequence() =>
        new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Loop()
            .Insert(0, _canvasGroup.FadeTo(1, FadeTime))
            .Insert(0, Tween.Animate(DragTime, Drag))
            .Insert(DragTime, _canvasGroup.FadeTo(0, FadeTime))
            .AppendDelay(DragPause);

    void AnimateRing(float progress)
    {
        _ring.Transform.LocalScale = new(0.3f + 0.7f * progress);
        _ring.RenderAlpha = 1 - progress;
    }

    // Both positions are calculated again in each frame, because the camera may move.
    void Drag(float progress)
    {
        if (!_pointerObject)
            return;

        var start = GetTouchPosition(_pointerObject, _pointerOffset);
        if (!_moveObject)
        {
            Rect.AnchoredPosition = start;
            return;
        }

        var end = GetTouchPosition(_moveObject, _moveToObjectOffset);
        Rect.AnchoredPosition = Vector2.Lerp(start, end, Math.Clamp(progress, 0, 1));
    }

    protected override void LateFrame()
    {
        // A tutorial hides the hand when the screen with the target closes.
        if (_isNeedTrackObjectPosition && _moveObject)
            UpdatePosition();
    }

    void UpdatePosition()
    {
        bool isOutOfView = _scrolled.UpdateIsOutOfView(_moveObject);
        _canvasGroup.Alpha = !isOutOfView && _overlay.IsSeen(_moveObject) ? 1 : 0;

        var (at, angle) = CalculateTouch(_moveToObjectOffset, _angle);
        Rect.AnchoredPosition = at;
        Rect.LocalEuler = new(0, 0, angle);
    }

    /// <summary>
    /// Returns where the hand touches the target, and its angle. In a window, the hand touches the target near the
    /// edge, so that it does not cover the text.
    /// </summary>
    (Vector2 At, float Angle) CalculateTouch(Vector2 offset, float angle)
    {
        var at = GetTouchPosition(_moveObject, offset);
        bool isInWindow = _moveObject.Rect != null;
        if (!isInWindow)
            return (at, MirrorAngleIntoWindow(at, angle));

        // Touches a wide button near the lower edge from the side. From above, the hand would cover the text above the
        // button.
        var size = OverlayPosition.GetSize(_moveObject);
        bool isWide = size.X > 2 * size.Y;
        bool isNearLowerEdge = at.Y < HandDistance + MinEdgeDistance;
        if (offset == default && isWide && isNearLowerEdge)
        {
            float aside = Math.Min(size.X * MaxTouchOffset, size.Y); // The visible button may be narrower.
            bool hasRoomOnRight = at.X + aside + HandDistance < UiSpace.WindowSize.X - MinEdgeDistance;
            int side = hasRoomOnRight ? 1 : -1;
            return (at + new Vector2(side * aside, 0), side * 90);
        }

        angle = MirrorAngleIntoWindow(at, angle);
        // Touches the object close to its centre and away from its corners, where another button may be near.
        var reach = new Vector2(Math.Min(size.X, size.Y), size.Y) * MaxTouchOffset;
        return (GetTouchPosition(_moveObject, offset + GetHandDirection(angle) * reach), angle);
    }

    /// <summary>
    /// Returns the direction from the fingertip to the hand: downwards for an angle of 0, to the right for 90.
    /// </summary>
    static Vector2 GetHandDirection(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return new(sin, -cos);
    }

    /// <summary>Mirrors the angle if the hand would otherwise be outside the window.</summary>
    static float MirrorAngleIntoWindow(Vector2 tip, float angle)
    {
        var middle = tip + GetHandDirection(angle) * HandDistance;
        var window = UiSpace.WindowSize;
        bool isOutsideSideways = middle.X < MinEdgeDistance || middle.X > window.X - MinEdgeDistance;
        bool isOutsideUpOrDown = middle.Y < MinEdgeDistance || middle.Y > window.Y - MinEdgeDistance;

        if (isOutsideSideways)
            angle = -angle;
        if (isOutsideUpOrDown)
            angle = 180 - angle;
        return angle;
    }

    /// <summary>
    /// Adds the offset to the object's centre. If the object is in a window, the result is always inside the object.
    /// </summary>
    static Vector2 GetTouchPosition(SceneObject target, Vector2 offset)
    {
        bool isInWindow = target.Rect != null;
        if (isInWindow)
        {
            var maxOffset = OverlayPosition.GetSize(target) * MaxTouchOffset;
            offset = Vector2.Clamp(offset, -maxOffset, maxOffset);
        }
        return OverlayPosition.GetCenter(target) + offset;
    }
}
