/*
 * Parks the inner container one full width to the left, slides it to X = 0 during the fade time,
 * and slides it back once the record's show time is over. Subclasses can fill in their content
 * through SetData and report a different height through GetYSize.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings;

/// <summary>A notification that slides in from the left, and out again.</summary>
public class SideNotificationWidget : BaseNotificationWidget
{
    [Authored("slides")]
    RectTransform _innerContainer;
    SpecialReactiveProperty<UISettings> _uiSettings;

    [Inject]
    void Construct(SpecialReactiveProperty<UISettings> uiSettings) => _uiSettings = uiSettings;

    protected UISettings Settings => _uiSettings.Value;

    public virtual void SetData(BaseSideNotificationData record) { }

    public virtual float GetYSize() => Object.Rect.LocalRect.Height;

    protected override void PlayAnimation(NotificationData record)
    {
        var outside = _innerContainer.AnchoredPosition with { X = -_innerContainer.LocalRect.Width };
        _innerContainer.AnchoredPosition = outside;
        // The slide out starts at FadeTime + ShowTime, so with a ShowTime of 2 the container rests
        // at X = 0 for 2 seconds.
        Fade(FadeTime, record.ShowTime)
            .Insert(0, _innerContainer.SlideTo(outside with { X = 0 }, FadeTime))
            .Insert(FadeTime + record.ShowTime, _innerContainer.SlideTo(outside, FadeTime));
    }
}
