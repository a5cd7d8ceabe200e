namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.OnObjects;

/// <summary>Animates the window of a reward: the panel rises into place, and then the wings unfold.</summary>
public sealed class BaseAnimationComponent : WingsAnimationComponent
{
    const float StartY = -1000;
    const float RiseTime = 0.4f;
    const float EndY = -500;
    const float SinkTime = 0.3f;

    [Authored("panel")]
    RectTransform _mainTransform;

    [Authored("group")]
    CanvasGroup _mainCanvasGroup;

    public override void PlayShowAnimation()
    {
        base.PlayShowAnimation();
        _mainCanvasGroup.Alpha = 1;
        _mainTransform.AnchoredPosition = new(0, StartY);
        _animationSequence.Insert(0, _mainTransform.SlideTo(default, RiseTime, Ease.OutBack));
    }

    /// <summary>Calls back exactly once: when the animation ends, or when it is interrupted.</summary>
    public override void PlayHideAnimation(Action onComplete)
    {
        base.PlayHideAnimation(onComplete);
        _animationSequence
            .Insert(
                0,
                _mainTransform.SlideTo(_mainTransform.AnchoredPosition with { Y = EndY }, SinkTime, Ease.OutCubic)
            )
            .Insert(0, _mainCanvasGroup.FadeTo(0, SinkTime, Ease.OutCubic));
    }
}
