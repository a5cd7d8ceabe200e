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
    static readonly Vector2 Touching = new(-99, 48.4f);

    /// <summary>The distance from the fingertip to the centre of the hand.</summary>
    const float Reach = 150;

    /// <summary>The minimum distance between the centre of the hand and the edges of the window.</summary>
    const float Palm = 90;

    /// <summary>How far from its centre the hand can touch an object, as a fraction of the object's size.</summary>
    const float Margin = 0.35f;

    [Authored("hand")]
    RectTransform _innerPointerRectTransform;

    /// <summary>A ring that grows where the finger has touched.</summary>
    [Authored("ring")]
    Graphic _ring;
    readonly ScrolledThing _scrolled = new();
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

    public void SetPointerObject(SceneObject go)
    {
        _pointerObject = go;
        OverlayPlace.BringIntoView(go);
    }

    public void SetMoveObject(SceneObject go)
    {
        _moveObject = go;
        OverlayPlace.BringIntoView(go);
    }

    /// <summary>Shows taps on the target. If it already does, the animation continues without a restart.</summary>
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
        var goal = Touch(moveToObjectOffset, angle).At;
        if (
            _isLooped
            && _animSequence == _clicks
            && _clicks is { IsPlaying: true }
            && Vector2.DistanceSquared(goal, Rect.AnchoredPosition) < 1e-10f
        )
            return;
        Stop();
        _lastTutorName = tutorName;
        _moveToObjectOffset = moveToObjectOffset;
        _isLooped = isLooped;
        _isNeedTrackObjectPosition = true;
        _angle = angle;
        Follow();
        _innerPointerRectTransform.AnchoredPosition = Touching - new Vector2(0, _moveDistance);
        _clicks ??= MakeClicks();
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
        _innerPointerRectTransform.AnchoredPosition = Touching;
        Drag(0);
        _drags ??= MakeDrags();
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

    Sequence MakeClicks() =>
        new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Append(_innerPointerRectTransform.SlideTo(Touching, PressTime, Ease.InSine))
            .Append(
                _innerPointerRectTransform.SlideTo(Touching - new Vector2(0, _moveDistance), PressTime, Ease.OutSine)
            )
            .Insert(PressTime, Tween.Animate(PressTime, Spread))
            .AppendDelay(_pauseTime)
            .OnComplete(() =>
            {
                if (_isLooped)
                    _clicks.Restart();
                else
                    Stop();
            });

    Sequence MakeDrags() =>
        new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Loop()
            .Insert(0, _canvasGroup.FadeTo(1, FadeTime))
            .Insert(0, Tween.Animate(DragTime, Drag))
            .Insert(DragTime, _canvasGroup.FadeTo(0, FadeTime))
            .AppendDelay(DragPause);

    void Spread(float part)
    {
        _ring.Transform.LocalScale = new(0.3f + 0.7f * part);
        _ring.RenderAlpha = 1 - part;
    }

    // Both positions are calculated again in each frame, because the camera may move.
    void Drag(float part)
    {
        if (!_pointerObject)
            return;
        var from = PositionOf(_pointerObject, _pointerOffset);
        Rect.AnchoredPosition = _moveObject
            ? Vector2.Lerp(from, PositionOf(_moveObject, _moveToObjectOffset), Math.Clamp(part, 0, 1))
            : from;
    }

    protected override void LateFrame()
    {
        if (_isNeedTrackObjectPosition && _moveObject)
            Follow();
    }

    void Follow()
    {
        _canvasGroup.Alpha = !_scrolled.IsAway(_moveObject) && _overlay.IsSeen(_moveObject) ? 1 : 0;
        var (at, angle) = Touch(_moveToObjectOffset, _angle);
        Rect.AnchoredPosition = at;
        Rect.LocalEuler = new(0, 0, angle);
    }

    /// <summary>
    /// Returns where the hand touches the target, and its angle. In a window, the hand touches the target near the
    /// edge, so that it does not cover the text.
    /// </summary>
    (Vector2 At, float Angle) Touch(Vector2 offset, float angle)
    {
        var at = PositionOf(_moveObject, offset);
        if (_moveObject.Rect == null)
            return (at, AngleInWindow(at, angle));
        var size = OverlayPlace.SizeOf(_moveObject);
        // From above, the hand would cover the text to which a button at the lower edge belongs. So it touches wide
        // buttons from the side.
        if (offset == default && size.X > 2 * size.Y && at.Y < Reach + Palm)
        {
            float aside = Math.Min(size.X * Margin, size.Y); // The visible button may be narrower.
            int side = at.X + aside + Reach < UiSpace.Size.X - Palm ? 1 : -1;
            return (at + new Vector2(side * aside, 0), side * 90);
        }
        angle = AngleInWindow(at, angle);
        // Not too far from the centre, nor in a corner, where another button may be near.
        size.X = Math.Min(size.X, size.Y);
        return (PositionOf(_moveObject, offset + Towards(angle) * size * Margin), angle);
    }

    /// <summary>Returns the direction from the fingertip to the hand.</summary>
    static Vector2 Towards(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return new(sin, -cos);
    }

    /// <summary>Mirrors the angle if the hand would otherwise be outside the window.</summary>
    static float AngleInWindow(Vector2 tip, float angle)
    {
        var middle = tip + Towards(angle) * Reach;
        var window = UiSpace.Size;
        angle = middle.X < Palm || middle.X > window.X - Palm ? -angle : angle;
        return middle.Y < Palm || middle.Y > window.Y - Palm ? 180 - angle : angle;
    }

    /// <summary>Adds the offset to the object's centre. In a window, the result is always on the object.</summary>
    static Vector2 PositionOf(SceneObject seen, Vector2 offset)
    {
        var reach = OverlayPlace.SizeOf(seen) * Margin;
        return OverlayPlace.MiddleOf(seen) + (seen.Rect == null ? offset : Vector2.Clamp(offset, -reach, reach));
    }
}
