namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>The hand that taps on something, or drags one thing to another, until the player does the same.</summary>
public sealed class TutorialHandPointer : Component
{
    const float PressTime = 0.4f;
    const float FadeTime = 0.25f;
    const float DragTime = 2;
    const float DragPause = 3;

    /// <summary>Where the hand's picture stands when the tip of its finger touches.</summary>
    static readonly Vector2 Touching = new(-99, 48.4f);

    /// <summary>From the finger's tip to the middle of the hand.</summary>
    const float Reach = 150;

    /// <summary>How much of the hand must be in the window around its middle.</summary>
    const float Palm = 90;

    /// <summary>How far from its middle a thing can be touched, as a part of its size.</summary>
    const float Margin = 0.35f;

    [Authored("hand")]
    RectTransform _innerPointerRectTransform;

    /// <summary>Spreads where the finger has touched.</summary>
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
        _canvasGroup = Get<CanvasGroup>();
        _overlay = Object.GetUp<TutorialObject>();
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

    /// <summary>Taps on the target. Asked again for the same, it goes on rather than begin anew.</summary>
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

    /// <summary>Drags from the start object to the target, again and again.</summary>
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

    /// <summary>Sends the hand away, if this is the one who has called it.</summary>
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
            .Insert(PressTime, Tween.Over(PressTime, Spread))
            .Wait(_pauseTime)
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
            .Insert(0, Tween.Over(DragTime, Drag))
            .Insert(DragTime, _canvasGroup.FadeTo(0, FadeTime))
            .Wait(DragPause);

    void Spread(float part)
    {
        _ring.Transform.LocalScale = new(0.3f + 0.7f * part);
        _ring.RenderAlpha = 1 - part;
    }

    // Both ends are looked for anew at every step: the camera may move.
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
    /// Where and how the hand touches its goal: a part of a window at the side from which the hand comes, so that it
    /// does not lie over the words.
    /// </summary>
    (Vector2 At, float Angle) Touch(Vector2 offset, float angle)
    {
        var at = PositionOf(_moveObject, offset);
        if (_moveObject.Rect == null)
            return (at, AngleInWindow(at, angle));
        var size = OverlayPlace.SizeOf(_moveObject);
        // From above, it would hide what a button at the lower edge is about. Beside a wide one there is room.
        if (offset == default && size.X > 2 * size.Y && at.Y < Reach + Palm)
        {
            float aside = Math.Min(size.X * Margin, size.Y); // A button may be narrower than its place.
            int side = at.X + aside + Reach < UiSpace.Size.X - Palm ? 1 : -1;
            return (at + new Vector2(side * aside, 0), side * 90);
        }
        angle = AngleInWindow(at, angle);
        // No further aside than it is high, nor in a corner, beside another button.
        size.X = Math.Min(size.X, size.Y);
        return (PositionOf(_moveObject, offset + Towards(angle) * size * Margin), angle);
    }

    /// <summary>From the finger's tip to the hand.</summary>
    static Vector2 Towards(float angle)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return new(sin, -cos);
    }

    /// <summary>
    /// The angle at which the hand comes: where it would lie beyond an edge of the window, it comes from the other
    /// side.
    /// </summary>
    static float AngleInWindow(Vector2 tip, float angle)
    {
        var middle = tip + Towards(angle) * Reach;
        var window = UiSpace.Size;
        angle = middle.X < Palm || middle.X > window.X - Palm ? -angle : angle;
        return middle.Y < Palm || middle.Y > window.Y - Palm ? 180 - angle : angle;
    }

    /// <summary>However small a part of a window is, the offset never leads beside it.</summary>
    static Vector2 PositionOf(SceneObject seen, Vector2 offset)
    {
        var reach = OverlayPlace.SizeOf(seen) * Margin;
        return OverlayPlace.MiddleOf(seen) + (seen.Rect == null ? offset : Vector2.Clamp(offset, -reach, reach));
    }
}
