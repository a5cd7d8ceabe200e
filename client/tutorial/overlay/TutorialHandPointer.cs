namespace Korvo.Tutorial;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A hand that shows the player what to do. It taps on an object, or drags one object to another. The objects must be
/// set before the animation starts.
/// </summary>
public sealed class TutorialHandPointer : Component
{
    const float PressTime = 0.4f;
    const float FadeTime = 0.25f;
    const float DragTime = 2;
    const float DragPause = 3;

    /// <summary>The position of the hand's image when the fingertip touches the target.</summary>
    static readonly Vector2 TouchPosition = new(-99, 48.4f);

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

    /// <summary>The object that the hand drags. Not used for taps.</summary>
    SceneObject _pointerObject;

    /// <summary>The target: the hand taps on it, or drags the other object to it.</summary>
    SceneObject _moveObject;
    Vector2 _pointerOffset;
    Vector2 _moveToObjectOffset;
    float _angle;

    /// <summary>The tutorial that has started the last animation. Only this one can hide the hand.</summary>
    string _lastTutorName;
    bool _isNeedTrackObjectPosition;
    bool _isLooped;

    // Both are created once, and restarted for each hint.
    Sequence _clicks;
    Sequence _drags;

    /// <summary>The one of them that is playing; null while the hand is hidden.</summary>
    Sequence _animSequence;

    RectTransform Rect => Object.Rect;

    protected override void Created()
    {
        _canvasGroup = GetComponent<CanvasGroup>();
        _overlay = Object.GetComponentInParent<TutorialObject>();
    }

    /// <summary>Sets the object that the hand drags. Not needed for a tap.</summary>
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
    /// Shows taps on the target. If the hand is already tapping there, nothing changes, so that a repeated hint does
    /// not restart the animation.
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
        var goal = HandPlacement.GetTap(_moveObject, moveToObjectOffset, angle).Tip;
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

    /// <summary>Ends the taps or the drag, if the tutorial with this name has started them.</summary>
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

        var start = HandPlacement.GetTouchPosition(_pointerObject, _pointerOffset);
        if (!_moveObject)
        {
            Rect.AnchoredPosition = start;
            return;
        }

        var end = HandPlacement.GetTouchPosition(_moveObject, _moveToObjectOffset);
        Rect.AnchoredPosition = Vector2.Lerp(start, end, Math.Clamp(progress, 0, 1));
    }

    protected override void LateFrame()
    {
        // If the target no longer exists, the hand stays where it is. A tutorial hides it when the screen closes.
        if (_isNeedTrackObjectPosition && _moveObject)
            UpdatePosition();
    }

    void UpdatePosition()
    {
        bool isOutOfView = _scrolled.UpdateIsOutOfView(_moveObject);
        _canvasGroup.Alpha = !isOutOfView && _overlay.IsSeen(_moveObject) ? 1 : 0;

        var (tip, angle) = HandPlacement.GetTap(_moveObject, _moveToObjectOffset, _angle);
        Rect.AnchoredPosition = tip;
        Rect.LocalEuler = new(0, 0, angle);
    }
}
