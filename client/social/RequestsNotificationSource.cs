/*
 * Keeps a badge in step with the unanswered requests that a subclass reports through
 * HasUnansweredRequests. Each TSignal rebuilds the badge list from scratch and then publishes it.
 * Initialize starts listening and Dispose ends it, so both must be called.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;
using static Korvo.Const.GameEvents;

/// <summary>Shows a badge while there are requests that the player has not answered.</summary>
/// <param name="path">The tab with the requests.</param>
public abstract class RequestsNotificationSource<TSignal>(
    GameMessenger gameMessenger,
    UIMessenger uiMessenger,
    NotificationBadgeType type,
    string path
) : NotificationSource, IInitializable
    where TSignal : IGameSignal
{
    protected abstract bool HasUnansweredRequests { get; }

    public void Initialize() => gameMessenger.Subscribe<TSignal>(OnRequestsUpdated);

    public sealed override void Dispose() => gameMessenger.Unsubscribe<TSignal>(OnRequestsUpdated);

    public sealed override void RecreateNotification()
    {
        _notifications.Clear();
        if (HasUnansweredRequests)
            _notifications.Add(Create(type, path));
    }

    void OnRequestsUpdated(TSignal signal)
    {
        int previousCount = _notifications.Count;
        RecreateNotification();
        ExecuteUpdate();
        // RecreateNotification leaves 0 or 1 badges, so this event follows a change from 1 to 0. A
        // new badge (0 to 1) is announced by ExecuteUpdate alone.
        if (previousCount > 0 && _notifications.Count != previousCount)
            uiMessenger.Raise(NOTIFICATION_BADGE_UPDATED);
    }
}
