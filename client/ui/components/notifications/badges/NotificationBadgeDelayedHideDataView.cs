/*
 * Combines two conditions, an active badge for the bound object and a rectangle with all four
 * corners on the screen, and marks the badge as read once both have held for the delay. SetOutput
 * and badge changes keep the first condition up to date, while Frame checks the second. Leaving
 * the screen, losing the badge or being disabled cancels the wait, and the next one starts from
 * zero.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// Marks the badge of an object as read when the object has been completely visible for a while, without a click.
/// </summary>
public sealed class NotificationBadgeDelayedHideDataView : BadgeDataView
{
    [Authored("type")]
    NotificationBadgeType _notificationBadgeType;

    [Authored("seen")]
    RectTransform _rectTransform;

    [Authored("after")]
    float _hideDelay = 2;

    SpecialReactiveProperty<SceneCanvas> _sceneCanvas;
    bool _isBadgeActive;
    /// <summary>
    /// Set when a wait starts, so that Frame starts the timer once per stay on the screen and not
    /// again in each frame.
    /// </summary>
    bool _isFullVisible;
    IDisposable _timer;

    [Inject]
    void ConstructDelayed(SpecialReactiveProperty<SceneCanvas> sceneCanvas) => _sceneCanvas = sceneCanvas;

    protected override void SetOutput(object obj)
    {
        if (obj == null)
            return;
        // The timer's callback reads _iBadge only when it fires, so a timer left from the old
        // object would mark the new one as read.
        if (obj != _iBadge)
            StopWaiting();
        _iBadge = obj as INotificationBadge;
        _isFullVisible = false; // Starts waiting again, even if the object is the same.
        OnBadgesChanged();
    }

    // Leaves the timer running, because the change may be about other objects.
    protected override void OnBadgesChanged()
    {
        _isBadgeActive = _iBadge != null && _notificationBadgeController.IsBadgeActive(_notificationBadgeType, _iBadge);
        if (!_isBadgeActive)
            StopWaiting();
    }

    protected override void Frame()
    {
        if (!_isBadgeActive || !_sceneCanvas.Value)
            return;

        bool wasOnScreen = _isFullVisible; // in the last frame
        if (!IsOnScreen())
            StopWaiting();
        else if (!wasOnScreen)
            StartWaiting();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        StopWaiting();
    }

    void StartWaiting()
    {
        // SetOutput resets _isFullVisible without stopping the timer when the object is the same,
        // so an earlier timer may still be running.
        _timer?.Dispose();
        _isFullVisible = true;
        _timer = Clock.After(
            _hideDelay,
            () => _notificationBadgeController.Unmark(_notificationBadgeType, _iBadge),
            this,
            unscaled: true
        );
    }

    void StopWaiting()
    {
        _timer?.Dispose();
        _timer = null;
        _isFullVisible = false;
    }

    bool IsOnScreen()
    {
        var box = _rectTransform.LocalRect;
        ReadOnlySpan<Vector2> corners = [box.Min, box.Max, new(box.Min.X, box.Max.Y), new(box.Max.X, box.Min.Y)];
        foreach (var corner in corners)
        {
            var point = UiSpace.ToScreen(_rectTransform.ToWorld(new(corner, 0)));
            // The far edges are exclusive: with a width of 1920, an X of 1919 is inside and 1920
            // is not.
            bool isInside = point.X >= 0 && point.X < Device.Width && point.Y >= 0 && point.Y < Device.Height;
            if (!isInside)
                return false;
        }
        return true;
    }
}
