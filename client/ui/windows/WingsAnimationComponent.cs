namespace Korvo.Game.OnObjects;

using System.Numerics;
using Korvo.Engine;

/// <summary>Animates the six wings at the sides of a window, which unfold when it appears.</summary>
public class WingsAnimationComponent : Component
{
    const float FoldedAngle = 15;
    const float UnfoldTime = 0.4f;

    [Authored]
    RectTransform _rightBottomWing;

    [Authored]
    RectTransform _rightMiddleWing;

    [Authored]
    RectTransform _rightTopWing;

    [Authored]
    RectTransform _leftBottomWing;

    [Authored]
    RectTransform _leftMiddleWing;

    [Authored]
    RectTransform _leftTopWing;

    [Authored]
    CanvasGroup _rightBottomWingCanvas;

    [Authored]
    CanvasGroup _rightMiddleWingCanvas;

    [Authored]
    CanvasGroup _rightTopWingCanvas;

    [Authored]
    CanvasGroup _leftBottomWingCanvas;

    [Authored]
    CanvasGroup _leftMiddleWingCanvas;

    [Authored]
    CanvasGroup _leftTopWingCanvas;
    protected Sequence _animationSequence;
    Action _onCompleteAnimation;

    public bool IsAnimationInProcess() => _animationSequence != null;

    /// <summary>Starts when the panel of the window has arrived. The lower wings unfold first.</summary>
    public virtual void PlayShowAnimation()
    {
        Begin();
        Unfold(_rightBottomWing, _rightBottomWingCanvas, FoldedAngle, start: 0.4f);
        Unfold(_leftBottomWing, _leftBottomWingCanvas, -FoldedAngle, start: 0.4f);
        Unfold(_rightMiddleWing, _rightMiddleWingCanvas, FoldedAngle, start: 0.425f);
        Unfold(_leftMiddleWing, _leftMiddleWingCanvas, -FoldedAngle, start: 0.425f);
        Unfold(_rightTopWing, _rightTopWingCanvas, FoldedAngle, start: 0.45f);
        Unfold(_leftTopWing, _leftTopWingCanvas, -FoldedAngle, start: 0.45f);
    }

    /// <summary>
    /// Only calls back, with the next update of the tweens. The wings disappear together with the window.
    /// </summary>
    public virtual void PlayHideAnimation(Action onComplete)
    {
        Begin(); // Ends the previous animation with its own callback.
        _onCompleteAnimation = onComplete;
    }

    void Begin()
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence().Unscaled().OnEnd(OnSequenceKilled); // Called at the end, or when killed.
    }

    void Unfold(RectTransform wing, CanvasGroup group, float foldedAngle, float start)
    {
        wing.Euler = new(0, 0, foldedAngle);
        group.Alpha = 0;
        _animationSequence
            .Insert(start, wing.RotateTo(Vector3.Zero, UnfoldTime, Ease.OutCubic))
            .Insert(start, group.FadeTo(1, UnfoldTime, Ease.OutCubic));
    }

    void OnSequenceKilled()
    {
        _animationSequence = null;
        var complete = _onCompleteAnimation;
        _onCompleteAnimation = null;
        complete?.Invoke();
    }

    protected override void Destroyed() => _animationSequence?.Kill(); // Also calls back.
}
