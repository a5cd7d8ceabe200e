/*
 * Slides its rectangle vertically from an authored offset to Y = 0, holds it there and moves it on
 * to the opposite offset, alongside a fade with the same times. Those times come from the widget's
 * own fields, so the record's ShowTime does not affect the animation.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A warning that slides in on one side and out on the other.</summary>
public sealed class WarningNotificationWidget : BaseNotificationWidget
{
    [Authored("moves")]
    RectTransform _transformForAnimation;

    [Authored]
    float _stayTime;

    [Authored]
    float _offsetForAnimation;

    [Authored]
    float _fadeDuration;

    protected override void PlayAnimation(NotificationData record)
    {
        var place = _transformForAnimation.AnchoredPosition;
        // Resets Y, because the last show left it at the opposite offset. With an offset of 80 the
        // path is 80, 0, -80.
        _transformForAnimation.AnchoredPosition = place with { Y = _offsetForAnimation };
        Fade(_fadeDuration, _stayTime)
            .Insert(0, _transformForAnimation.SlideTo(place with { Y = 0 }, _fadeDuration, Ease.OutSine))
            .Insert(
                _fadeDuration + _stayTime,
                _transformForAnimation.SlideTo(place with { Y = -_offsetForAnimation }, _fadeDuration, Ease.OutSine)
            );
    }
}
