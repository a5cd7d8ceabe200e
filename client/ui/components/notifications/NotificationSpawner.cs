/*
 * Registers itself with the NotificationController once started, then plays one toast for each
 * call of CreateNotification and reports the end of the fade through the callback. UpdateCurrent
 * can also be called alone, to swap the text of a visible toast without restarting its timing.
 */
namespace Korvo.UI;

using Korvo.Engine;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Fades a toast in and out, above all windows and out of the pointer's way.</summary>
public sealed class NotificationSpawner : Component
{
    const float FadeTime = 0.25f;

    [Authored("toast")] CanvasGroup _canvasGroup;
    [Authored("text")] UniversalTextComponent _text;
    NotificationController _notifications;

    [Inject] void Construct(NotificationController notifications) => _notifications = notifications;

    protected override void Created()
    {
        var canvas = Object.GetOrAdd<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.Order) = (true, DepthLevels.Overlay.SortingLayer(), int.MaxValue);
        _canvasGroup.BlocksRaycasts = false;
        _canvasGroup.Object.SetActive(false);
    }

    protected override void Started() => _notifications.SetSpawner(this);

    public void CreateNotification(NotificationData record, Action completion)
    {
        _canvasGroup.Alpha = 0;
        _canvasGroup.Object.SetActive(true);
        UpdateCurrent(record);
        // With a ShowTime of 3, the toast fades in until 0.25 s, stays until 3.25 s and is gone at
        // 3.5 s. The sequence is unscaled, so slowing or pausing game time does not hold it.
        new Sequence().Unscaled().OwnedBy(this)
            .Insert(0, _canvasGroup.FadeTo(1, FadeTime))
            .Insert(FadeTime + record.ShowTime, _canvasGroup.FadeTo(0, FadeTime))
            .OnComplete(() => _canvasGroup.Object.SetActive(false))
            .OnComplete(completion);
    }

    public void UpdateCurrent(NotificationData record) => _text.SetText(record.ResultText);
}
